-- Camps on a map. The player draws roads from his own to others; soldiers run along them, until all camps are blue.
local Foe = require "war_foe"
local Map = require "war_map"
local Way = require "war_way"
local kit = require "war_kit"
local Engine, Base = Client.Engine, Client.Vesk.MiniGameBase
local Quaternion, Vector3 = Client.System.Numerics.Quaternion, Client.System.Numerics.Vector3
local Input = Engine.Input

local War = {}
War.__index = War

function War.open(level)
    local self = setmetatable({ root = kit.root }, War)
    self.eye = self.root:FindChild("Camera"):Get(Engine.Camera)
    self.pen = self.root:FindChild("Pen")
    kit.pools = {}
    for _, name in ipairs { "soldier", "soldier-foe", "knight", "knight-foe" } do
        kit.pools[name] = Engine.CopyPool(kit:Asset(name .. ".template"), self.root)
    end

    local rows = kit:Rows("levels", level)
    kit.sides.foe.interval = rows[1].interval
    self.map = Map.new(rows)
    self.foe = Foe.new(self.map, rows[1].wait, rows[1].pace)
    for _, camp in ipairs(self.map.camps) do
        camp.onFall = function() self:Count() end
    end
    if level == 1 then
        self:Point(self.map.camps[1].object:FindChild("Roof"), self.map.camps[2].object:FindChild("Roof"))
    end
    kit:EachFrame(function(step) self:Update(step) end)
end

function War:Point(...) kit.point(self.root:FindChild("Screen/Hand"), ...) end

function War:Update(step)
    if self.isOver then
        return
    end
    self:FollowFinger(step)
    if step > 0 then
        self.map:Update(step)
        self.foe:Update(step)
    end
end

--- The place on the map under the finger.
function War:FingerOnMap()
    local ray = self.eye:RayThrough(Input.Pointer)
    local point = ray:PointAt((0.3 - ray.Origin.Y) / ray.Direction.Y)
    return { x = point.X, z = point.Z }
end

function War:FollowFinger(step)
    if step == 0 or not Input.IsHeld(Engine.Key.MouseLeft) then
        if self.from then
            self:LiftPen(Input.WasReleased(Engine.Key.MouseLeft))
        end
        self.finger = nil
        return
    end
    local finger = self:FingerOnMap()
    if Input.WasPressed(Engine.Key.MouseLeft) then
        self:Press(finger)
    elseif self.from then
        self:Draw(finger)
    elseif self.finger then
        for _, way in ipairs(self.map:FindCrossed("own", self.finger, finger)) do
            self.map:Cut(way)
            kit:Play("zip")
            self:Point()
        end
    end
    self.finger = finger
end

function War:Press(finger)
    local camp = self.map:Find(finger.x, finger.z)
    if not camp then
        return
    end
    if camp.side ~= "own" then
        Base.Refusal.Show(camp.object)
        return
    end
    self.from = camp
    camp:Hop()
    kit:Play("press")
    for _, other in ipairs(self.map.camps) do
        other:Glow(other ~= camp and self.map:IsFree(camp, other))
    end
end

--- The road follows the finger. It is pale where no road can lead.
function War:Draw(finger)
    local from = self.from
    self.to = self.map:Find(finger.x, finger.z)
    if self.to == from then
        self.to = nil
        self.pen.Active = false
        return
    end
    local goal = self.to or finger
    if not self.pen.Active then
        self.pen.Active = true
        kit:Play("rope-stretch", 0.4)
    end
    Way.lay(self.pen, from.x, from.z, goal.x, goal.z, 0.09)
    self.isFree = self.map:IsFree(from, goal)
    self.pen:Get(Client.Vesk.HeroDuel.Route):SetCamp(self.isFree and kit.sides.own.road or kit.blocked)
end

function War:LiftPen(isMeant)
    local from, to = self.from, self.to
    self.from, self.to, self.pen.Active = nil, nil, false
    for _, camp in ipairs(self.map.camps) do
        camp:Glow(false)
    end
    if not isMeant or not to or from.side ~= "own" then
        return
    end
    if not self.isFree then
        Base.Refusal.Show(to.object)
    elseif self.map:Connect(from, to) then
        kit:Play("place")
        self:Point()
    elseif #from.ways >= from:CountRoads() then
        from.ways[1]:Flicker()
        kit:Play("error")
        self:TeachToCut(from.ways[1])
    end
end

--- The hand swipes across a road that could go.
function War:TeachToCut(way)
    local x, z = (way.from.x + way.to.x) / 2, (way.from.z + way.to.z) / 2
    local here, there = self.root:FindChild("Here"), self.root:FindChild("There")
    here.Transform.Position = Vector3(x - way.z, 0, z + way.x)
    there.Transform.Position = Vector3(x + way.z, 0, z - way.x)
    self:Point(here, there)
end

--- A camp was taken. Was it the last one of a side?
function War:Count()
    self.map:FindLonely()
    local isWon = #self.map:CampsOf("foe") == 0
    if self.isOver or not isWon and #self.map:CampsOf("own") > 0 then
        return
    end
    self.isOver = true
    self:Point()
    if self.from then
        self:LiftPen(false)
    end
    local time = self.root:Get(Client.SlowTimeSwitch)
    time:Slowmo(true)
    kit:Later(0.1, function() time:Slowmo(false) end)
    self:Gather(isWon and "own" or "foe")
    if isWon then
        kit:Play("cheer")
        kit.game:Success()
    else
        kit:Play("sigh")
        kit.game:Fail()
    end
end

--- Soldiers stream out of the camps of a side, and dance.
function War:Gather(side)
    for _, camp in ipairs(self.map.camps) do
        if camp.side == side then
            for i = 0, 4 do
                local angle = math.rad(200 + 35 * i)
                local place = Vector3(camp.x + math.cos(angle) * 1.25, 0.02, camp.z + math.sin(angle) * 1.25)
                local object = kit.pools["soldier" .. kit.sides[side].suffix]:Take(Vector3(camp.x, 0.02, camp.z), Quaternion.Identity, self.root)
                object.Transform.LocalAngles = Vector3(0, 180, 0)
                object:Get(Engine.Animation):Play("dance")
                Engine.Tweens.MoveTo(object.Transform, place, 0.3)
            end
        end
    end
end

return kit:Game(War.open)
