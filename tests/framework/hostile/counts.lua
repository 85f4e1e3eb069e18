local E = Client.Engine
local most = 2147483647
E.Scene.Create("p"):Add(E.ParticleSystem):Emit(most)
local line = E.Scene.Create("l"):Add(E.LineRenderer) line.Rounding = most
line.Points:Add(Client.System.Numerics.Vector3(0, 0, 5)) line.Points:Add(Client.System.Numerics.Vector3(1, 1, 5))
