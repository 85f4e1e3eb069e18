local E = Client.Engine local V = Client.System.Numerics.Vector3
local things = {}
for i = 1, 2 do things[i] = E.Scene.Create("t" .. i) things[i]:Add(E.BoxCollider2D) end
local body = things[2]:Add(E.Body2D)
local n = 0
function Update() n = n + 1 if n == 20 then for i = 1, 2 do things[i].Transform.LocalPosition = V(0/0, 0, 0) end end if n == 40 then body.Velocity = Client.System.Numerics.Vector2(0/0, 0) end end
