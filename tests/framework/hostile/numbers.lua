local most = 2147483647
pcall(Client.Engine.Pointers.IsOverUi, most)
pcall(function() return #Client.Engine.Texture(30000, 15000).Pixels end)
pcall(Client.War.Common.ScriptThreadPool, most)
pcall(function() Client.Engine.Scene.Create("r"):Add(Client.War.Script.Radar):InitUV_Index(most) end)
