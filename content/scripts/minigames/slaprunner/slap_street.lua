-- The street and who stands in it: fans with foam hands, policemen, and rollers that swing across.
local kit = require "slap_kit"
local Engine, Runner = Client.Engine, Client.Vesk.HandRunner
local Vector3 = Client.System.Numerics.Vector3
local Tweens = Engine.Tweens

local HANDS = { "foam-hand", "foam-hand-berry", "foam-hand-leaf", "foam-hand-rose", "foam-hand-aqua", "foam-hand-tang", "foam-hand-grape" }
local PEOPLE = { 1, 3, 6, 2, 9, 4, 8, 7, 10 }
local FROM, LENGTH = -10, 10 -- where the street begins, and how long a piece of it is
local ROADS = { [4] = "#4dbf5b", [7] = "#8b64ee" } -- from these levels on
local GROUNDS = { [4] = "#fbe3b0", [7] = "#f4f9ff" }
local ARM, BODY, ROLLER = 2.1, 0.9, 0.95 -- how near one has to come to clap, and to run into somebody or something

local Person = {}
Person.__index = Person

function Person.new(row, number)
    local self = setmetatable({ x = row.x, z = row.z, isPolice = row.what == "police" }, Person)
    self.reach = self.isPolice and BODY or ARM
    self.object = kit:CreateAt(self.isPolice and "doll" or "crowd-" .. PEOPLE[number % #PEOPLE + 1], row.x, 0, row.z)
    self.object.Transform.LocalAngles = Vector3(0, 180 - 2.5 * row.x, 0)
    self.object.Transform.LocalScale = Vector3(1.08, 1.08, 1.08)
    self.object:Add(Runner.PersonTypeData).personType = self.isPolice and Runner.PersonType.PoliceMan or Runner.PersonType.Man
    if self.isPolice then
        kit:Asset("wear-police.clip"):Sample(self.object, 0)
        self:Play("guard")
    else
        self.side = row.x > 0 and "right" or "left"
        local hand = ("all/hips/body/arm-%s/forearm-%s/hand-%s"):format(self.side, self.side, self.side)
        self.object:FindChild(hand):Get(Engine.MeshRenderer).Mesh = kit:Asset(HANDS[number % #HANDS + 1] .. ".mesh")
        self:Play("reach-" .. self.side, 0.8 + number % 5 * 0.1)
    end
    return self
end

function Person:Play(clip, speed)
    local animation = self.object:Find(Engine.Animation) or self.object:Add(Engine.Animation)
    clip = kit:Asset(clip .. ".clip")
    if not animation.Clips:Contains(clip) then
        animation.Clips:Add(clip)
    end
    animation.Speed = speed or 1
    animation:Play(clip.Name)
end

--- Somebody has clapped his hand: he whirls round.
function Person:Cheer()
    self:Play("clapped-" .. self.side)
    Tweens.SpinLocalTo(self.object.Transform, Vector3(0, self.x > 0 and 360 or -360, 0), 0.5)
end

function Person:Miss() self:Play("sad") end

function Person:Whistle() Tweens.PunchScale(self.object.Transform, Vector3(0.15, 0.15, 0.15), 0.4) end

local Street = {}
Street.__index = Street

function Street.new(rows, finish)
    local self = setmetatable({ people = {}, rollers = {}, next = 1 }, Street)
    for i = 0, (finish + 50 - FROM) // LENGTH do
        local z = FROM + LENGTH * i
        local isAtGiant = z > finish - 12 and z < finish + 30 -- the one without flags, which would hide his flight
        local piece = kit:CreateAt("street" .. (isAtGiant and 2 or i % 3 + 1), 0, 0, z)
        kit:Paint(piece:FindChild("Road"), "road", ROADS)
        kit:Paint(piece:FindChild("Road"), "ground", GROUNDS)
    end
    for i, row in ipairs(rows) do
        if row.what == "roller" then
            self:AddRoller(row)
        else
            self.people[#self.people + 1] = Person.new(row, i)
        end
    end
    return self
end

function Street:AddRoller(row)
    local roller = kit:CreateAt("roller", 0, 0, row.z):FindChild("Blade")
    local swing = roller:Get(Runner.BladeRoadMove)
    swing.EndPosiotn, swing.frequency = row.x, row.seconds
    Tweens.SpinLocalTo(roller:FindChild("roller").Transform, Vector3(0, 360, 0), 1.2):Ease(Engine.Ease.Linear):Loops(-1)
    self.rollers[#self.rollers + 1] = roller.Transform
end

--- Those whom the runner has just come to.
function Street:Near(z, before)
    local met = {}
    while self.people[self.next] and self.people[self.next].z - before <= z do
        met[#met + 1] = self.people[self.next]
        self.next = self.next + 1
    end
    return met
end

--- Whether a roller is where the runner is.
function Street:IsHit(x, z)
    for _, roller in ipairs(self.rollers) do
        local place = roller.Position
        if math.abs(place.Z - z) < 0.6 and math.abs(place.X - x) < ROLLER then
            return true
        end
    end
    return false
end

function Street:Cheer(isWon)
    for _, person in ipairs(self.people) do
        person:Play(isWon and "cheer" or "sad", 0.8 + person.z % 3 * 0.15)
    end
end

return Street
