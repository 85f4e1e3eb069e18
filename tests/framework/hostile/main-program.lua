pcall(function() Client.Engine.Game.Reset() end)
pcall(function() Client.Engine.Game.RunFrame(0) end)
pcall(function() Client.Engine.PlayedGame() end)
pcall(function() Client.Engine.Screen.Fit(100000, 100000) end)
