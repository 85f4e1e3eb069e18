local E = Client.Engine local V = Client.System.Numerics.Vector3
local thing = E.Scene.Create("t") thing:Add(E.BoxCollider3D) local body = thing:Add(E.Body3D)
local n = 0
function Update() n = n + 1 if n == 20 then body.Velocity = V(0/0, 0, 0) end if n == 30 then body:AddForce(V(0/0, 0, 0)) end end
