-- Moves the car as the joystick says.
local Driving = {}
local UI, Engine, Vector2 = Client.War.UI, Client.Engine, Client.System.Numerics.Vector2

function Driving:New() return setmetatable({}, { __index = self }) end

function Driving:Awake(arguments) self.object = arguments[0] end

function Driving:Start()
    local told = self.object:GetChild("Told"):Get(Engine.Text)
    local map = self.object:GetChild("Map").Transform
    local car = map.Object:GetChild("Car").Transform
    local stick = self.object:GetChild("Stick"):Get(UI.Joystick)

    local function drive(way, speed, word)
        if way.X == 0 and way.Y == 0 then return end
        local step = way * (speed * Engine.Time.Step)
        car.AnchorOffset = Vector2(math.max(-900, math.min(900, car.AnchorOffset.X + step.X)), math.max(-1200, math.min(1200, car.AnchorOffset.Y + step.Y)))
        car.LocalAngles = Client.System.Numerics.Vector3(0, 0, math.deg(math.atan(-way.X, way.Y)))
        told.Content = word
    end

    stick.onWalk:Add(function(way) drive(way, 200, "Slowly") end)
    stick.onRun:Add(function(way) drive(way, 500, stick.m_Lock and "On and on, until you touch the stick" or "Fast") end)
    stick.onEndMove:Add(function() told.Content = "Stopped" end)
    self.object:Get(UI.SwipeOnScreen).onMove:Add(function(way) map.AnchorOffset = map.AnchorOffset + way end)
    self.object:Get(UI.ClickedOnScreen).onClick:Add(function(point)
        local flag = Engine.Scene.Create("Flag", map.Object):Add(Engine.Image)
        flag.Sprite = Engine.Assets.Get(Engine.Sprite, "common/things/parts/flag-sun.sprite")
        flag.PreserveAspect, flag.RaycastTarget = true, false
        flag.UiRect.Pivot, flag.UiRect.SizeDelta = Vector2(0.1, 0), Vector2(70, 90)
        flag.UiRect.LocalPosition = Client.System.Numerics.Vector3(map:LocalPoint(point), 0)
    end)
end

return Driving
