-- A duckling: out of the nest, from gate to gate, into the pond.
local kit = require "crossing_kit"
local Engine, Library = Client.Engine, Client.lib_Tarnvo
local Vector3 = Client.System.Numerics.Vector3
local Tweens = Engine.Tweens

local Duckling = {}

local PACE = 2.5 -- at which his feet don't slide

function Duckling:OnEnable()
    self.move = self.object:Get(Library.SingleMove)
    self.body = self.object:Get(Engine.Body3D)
    self.clips = self.object:Get(Library.BraskClipSet)
    self.feet = self.object:Get(Library.SyncParameterNode)
end

--- Plays a clip, whose speed is self.motion.Speed from then on.
function Duckling:Play(clip, speed)
    if self.clip ~= clip then
        self.clip = clip
        self.motion = Library.MotionStateSync(self.clips:GetByName(clip).clip:Play(self.object))
        self.feet.sync = self.motion
    end
    self.motion.Speed = speed or 1
end

function Duckling:Update()
    if self.isWalking then
        local speed = self.body.Velocity:Length()
        if self:IsHeld() and speed < 0.3 then
            self:Play(self.isImpatient and "impatient" or "wait", self.isImpatient and 1 or 0.8)
        else
            self:Play("waddle", speed / PACE)
        end
    end
end

function Duckling:Sit(x, z)
    local isInNest = math.abs(x) < 0.5 and z > -6.5
    self.object.Transform.Position = Vector3(x, isInNest and 0.3 or 0, z)
    self.object.Transform.LocalAngles = Vector3(0, x * -25, 0)
    self:Play("wait", 0.6 + (x * 7 + z * 3) % 0.5) -- not all in step
end

--- Hops onto the ground, and goes to the first gate.
function Duckling:LeaveNest(gate)
    gate:Expect(self)
    local place = self.object.Transform
    local from, to = place.Position, Vector3(0, 0, -4.95)
    place.LocalAngles = Vector3(0, 0, 0)
    kit:Glide(0, 1, 0.35, function(part)
        place.Position = from + (to - from) * part + Vector3(0, math.sin(math.pi * part) * 0.7, 0)
    end):OnComplete(function()
        self.isWalking, self.move.isMove = true, true
    end)
end

--- Whether a gate holds him.
function Duckling:IsHeld() return self.move.door ~= nil end

function Duckling:Wait(isImpatient) self.isImpatient = isImpatient end

--- A gate has let him go.
function Duckling:Cross(gate)
    self.isImpatient = false
    if gate then
        gate:Expect(self)
    end
end

function Duckling:OnCollisionEnter(contact)
    if contact.Other.Object.Tag == "Enemy" then
        crossing:Lose(self)
    end
end

--- From now on, others move him.
function Duckling:LeaveGround()
    self.isWalking, self.move.Enabled, self.body.Simulated = false, false, false
end

function Duckling:Swim()
    self:LeaveGround()
    self:Play("swim", 1)
end

--- Whirls through the air.
function Duckling:FlyTo(goal)
    self:LeaveGround()
    self:Play("whirled")
    local place = self.object.Transform
    local from = place.Position
    kit:Glide(0, 1, 0.8, function(part)
        place.Position = from + (goal - from) * part + Vector3(0, math.sin(math.pi * part) * 3, 0)
    end):OnComplete(function()
        kit:CreateAt("sparkle", goal.X, goal.Y + 1, goal.Z)
        self:Play("wait", 1)
    end)
end

return Duckling
