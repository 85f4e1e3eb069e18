local E = Client.Engine
local thing = E.Scene.Create("t") thing:Add(E.BoxCollider3D) thing:Add(E.Body3D)
thing:Add(E.FixedJoint3D).ConnectedBody = thing:Get(E.Body3D)
