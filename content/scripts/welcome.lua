-- The screen of welcome/welcome.template, which names this script and gives it its parts.
local Welcome = {}
Welcome.__index = Welcome

function Welcome:New() return setmetatable({ taps = 0 }, self) end

function Welcome:Awake(screen)
    self.parts = screen.luaData
    self.parts.Peg.Clicked:Add(function() self:Greet() end)
end

function Welcome:Greet()
    self.taps = self.taps + 1
    self.parts.Face.Sprite = self.parts.Joy
    self.parts.Words.Content = self.taps == 1 and "Hello!" or string.format("Hello! × %d", self.taps)
    Client.Engine.Tweens.Kill(self.parts.Face.Transform, true)
    Client.Engine.Tweens.PunchScale(self.parts.Face.Transform, Client.System.Numerics.Vector3(0.2, 0.2, 0), 0.4)
end

return Welcome
