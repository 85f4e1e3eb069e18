-- Mother and all who have come to her: they swim round the pond in single file. None of them needs a script of his own.
local kit = require "crossing_kit"
local Engine, Library = Client.Engine, Client.lib_Tarnvo
local Vector3 = Client.System.Numerics.Vector3
local Tweens = Engine.Tweens

local Family = {}
Family.__index = Family

local WIDE, DEEP, HEIGHT = 2.3, 0.75, 0.1 -- the way round the pond
local BEHIND = 0.62 -- how far they keep apart, as an angle
local CALLS = 3.5 -- seconds from one call to the next

function Family.new(mother, call)
    local self = setmetatable({ mother = mother, call = call, members = { mother }, angle = 1.5, speed = 0.45, untilCall = 0.5 }, Family)
    Library.FrameUpdateHelper.AddOrGetHelper(mother):SetLuaUpdate(function() self:Update() end)
    return self
end

function Family:Join(duckling)
    duckling:SetParent(self.mother.Parent)
    self.members[#self.members + 1] = duckling
end

function Family:Update()
    local step = Engine.Time.Step
    self.angle = self.angle + self.speed * step
    for i, member in ipairs(self.members) do
        if not (i == 1 and self.isAshore) then
            local angle = self.angle - BEHIND * (i - 1)
            local goal = Vector3(WIDE * math.cos(angle), HEIGHT, DEEP * math.sin(angle))
            local place = member.Transform
            local way = goal - place.LocalPosition
            place.LocalPosition = place.LocalPosition + way * math.min(1, 6 * step)
            place.LocalAngles = Vector3(0, math.deg(math.atan(-WIDE * math.sin(angle), DEEP * math.cos(angle))), 0)
        end
    end
    self:CallThem(step)
end

--- Notes beside her head, now and then, wherever she swims: below the header, and within a narrow picture.
function Family:CallThem(step)
    self.call.Transform.LocalPosition = Vector3(math.min(self.mother.Transform.LocalPosition.X + 1.1, 2.5), 1.5, 0)
    self.untilCall = self.untilCall - step
    if self.untilCall > 0 or self.isAshore then
        return
    end
    self.untilCall = CALLS
    kit:Play("quack", 0.4)
    self.call.Active = true
    local size = self.call.Transform
    size.LocalScale = Vector3(0.1, 0.1, 1)
    Tweens.ScaleTo(size, 1.25, 0.3):Ease(Engine.Ease.OutBack)
    Tweens.ScaleTo(size, 0, 0.2):Delay(1.6):OnComplete(function() self.call.Active = false end)
end

function Family:Celebrate() self.speed = 2 end

--- Mother flutters over all roads.
function Family:Comfort(goal)
    self.isAshore, self.call.Active = true, false
    self.mother:Get(Engine.Animation):Play("waddle")
    local place = self.mother.Transform
    local from = place.Position
    place.LocalAngles = Vector3(0, 180, 0)
    kit:Glide(0, 1, 1.4, function(part)
        place.Position = from + (goal - from) * part + Vector3(0, math.sin(math.pi * part) * 2.2, 0)
    end)
end

return Family
