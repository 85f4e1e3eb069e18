local E = Client.Engine
local function again() E.Tweens.CallLater(0, again) end
again()
E.Tweens.Sequence():Call(function() end):Loops(2147483647)
local parent = E.Scene.Create("t")
pcall(function() while true do parent = E.Scene.Create("t", parent) end end)
