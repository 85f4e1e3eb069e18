local E = Client.Engine
local c = E.Camera.Main c.NearPlane = -1 c.FarPlane = -2 c.Orthographic = false
local canvas = E.Scene.Create("c") canvas:Add(E.Canvas).Mode = 1 canvas:Add(E.GraphicRaycaster)
local image = E.Scene.Create("i", canvas) image:Add(E.UiRect) image:Add(E.Image)
