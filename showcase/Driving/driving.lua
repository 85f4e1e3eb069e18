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

    local function clamp(place, x, y) return Vector2(math.max(-x, math.min(x, place.X)), math.max(-y, math.min(y, place.Y))) end
    local function look(place) map.AnchorOffset = clamp(place, 600, 640) end

    local function drive(way, speed, word)
        if way.X == 0 and way.Y == 0 then return end
        car.AnchorOffset = clamp(car.AnchorOffset + way * (speed * Engine.Time.Step), 800, 800)
        look(map.AnchorOffset - (map.AnchorOffset + car.AnchorOffset) * math.min(4 * Engine.Time.Step, 1))
        car.LocalAngles = Client.System.Numerics.Vector3(0, 0, math.deg(math.atan(-way.X, way.Y)))
        told.Content = word
    end

    stick.onWalk:Add(function(way) drive(way, 200, "Slowly") end)
    stick.onRun:Add(function(way) drive(way, 500, stick.m_Lock and "On and on, until you touch the stick" or "Fast") end)
    stick.onEndMove:Add(function() told.Content = "Stopped" end)
    self.object:Get(UI.SwipeOnScreen).onMove:Add(function(way) look(map.AnchorOffset + way) end)
    self.object:Get(UI.ClickedOnScreen).onClick:Add(function(point)
        local flag = Engine.Scene.Create("Flag", map.Object):Add(Engine.Image)
        flag.Sprite = Engine.Assets.Get(Engine.Sprite, "common/things/parts/flag-sun.sprite")
        flag.PreserveAspect, flag.RaycastTarget = true, false
        flag.UiRect.Pivot, flag.UiRect.SizeDelta = Vector2(0.1, 0), Vector2(70, 90)
        flag.UiRect.LocalPosition = Client.System.Numerics.Vector3(map:LocalPoint(point), 0)
    end)
end

return Driving
