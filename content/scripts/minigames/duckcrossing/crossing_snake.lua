-- A snake among the cars. It takes its time, and who lets a duckling go behind its head hasn't seen its tail.
local Car = require "crossing_car"
local kit = require "crossing_kit"
local Engine = Client.Engine
local Vector3 = Client.System.Numerics.Vector3

local Snake = setmetatable({ front = 2.2 }, { __index = Car })

local NECK, BONE, TAIL = 1.95, 0.4, 4 -- where the body begins, how long a bone is, and how many of them grow thin
local SWING, PACE, BEND = 0.26, 5, 0.75 -- how far it winds, how fast, and by how much each bone is behind the last
local GONE = 14

function Snake:OnEnable()
    Car.OnEnable(self)
    if not self.skin then
        self.skin, self.bones = kit:CreateAt("snake-skin", 0, 0, 0), {}
        for i = 1, self.skin.Children.Count do
            self.bones[i] = self.skin:FindChild("Bone" .. i).Transform
            local left = (self.skin.Children.Count - i) / TAIL
            self.bones[i].LocalScale = Vector3(1, 1, math.min(1, 0.15 + left))
        end
        self.head = self.object:FindChild("Head").Transform
    end
    self.skin.Active = true
end

function Snake:Drive(way, speed, x)
    Car.Drive(self, way, speed, x)
    self.hasWarned = true -- it has no horn
    self:Wind()
end

function Snake:Update()
    if self:Way() > GONE and not self.road.isStopped then
        self.object.Active, self.skin.Active = false, false
        table.insert(self.road.idle, self)
    else
        self:Wind()
    end
end

--- Lays the body behind the head.
function Snake:Wind()
    local place = self.object.Transform.Position
    local time = crossing.time * PACE
    for i, bone in ipairs(self.bones) do
        local phase = time - i * BEND
        local swing = SWING * math.min(1, i / 4)
        bone.Position = Vector3(place.X + self.way * (NECK - BONE * (i - 1)), 0.36 * bone.LocalScale.Z, place.Z + swing * math.sin(phase))
        bone.LocalAngles = Vector3(0, self.way * (90 + 25 * math.cos(phase) * swing / SWING), 0)
    end
    self.head.LocalAngles = Vector3(0, 12 * math.cos(time), 0)
end

return Snake
