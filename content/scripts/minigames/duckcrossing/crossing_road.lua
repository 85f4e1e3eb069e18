-- A road and its traffic. Each car sets out so that it passes the crossing in its second, however wide the window is.
local kit = require "crossing_kit"
local Engine = Client.Engine
local Vector3 = Client.System.Numerics.Vector3

local Road = {}

local FAR = 18 -- where cars come from: the sign has to tell of the fastest in time
local NEAR = 2.6 -- from a car's middle
local SOON = 2.4 -- seconds from the look that finds the road free until a duckling is surely over: a slow hand takes 0.8 of them

--- @param row of levels.csv: which way they drive, how fast, when the first passes, the seconds between them, and their kinds
function Road:Open(row, number)
    self.row, self.number = row, number
    self.camera = crossing.View:Get(Engine.Camera)
    self.gate = self.node:GetLuaCompInChildren("crossing_gate")
    self.cars, self.idle = {}, {}
    self.sent, self.due = 0, row.first
    self.sign = self.object:FindChild("Coming")
    self.sign:Get(Engine.SpriteRenderer).FlipX = row.way < 0
end

function Road:Update()
    while not self.isStopped and crossing.time >= self.due - FAR / self.row.speed do
        self:Send()
        self.sent = self.sent + 1
        self.due = self.due + self.row.gaps[(self.sent - 1) % #self.row.gaps + 1]
    end
    if self.walker then
        self:Warn(self.walker.object.Transform.Position)
    end
    self:Announce()
end

--- Where the picture ends, a sign tells of who is still beyond, but will pass before a duckling is over.
function Road:Announce()
    local z = self.object.Transform.Position.Z
    local middle = self.camera:WorldToScreen(Vector3(0, 0, z)).X
    local edge = middle / (self.camera:WorldToScreen(Vector3(1, 0, z)).X - middle)
    local isComing = false
    for _, car in ipairs(self.cars) do
        local way = -car:Way() - car.front -- that it still has to go
        isComing = isComing or (car.object.Active and way > edge and way < SOON * self.row.speed)
    end
    self.sign.Active = isComing and not self.isStopped
    self.sign.Transform.LocalPosition = Vector3(self.row.way * (0.5 - edge), 0.6, -0.5)
end

--- Whoever comes too near to him who crosses sounds his horn.
function Road:Warn(place)
    local z = place.Z - self.object.Transform.Position.Z
    if z > 0.9 then
        self.walker = nil
    elseif z > -0.9 then
        for _, car in ipairs(self.cars) do
            local way = -car:Way()
            if car.object.Active and not car.hasWarned and way > 0 and way < NEAR then
                car.hasWarned = true
                kit:Play("horn")
                kit:Play("brake", 0.5)
                kit:CreateAt("feathers", 0, 0.7, place.Z)
            end
        end
    end
end

function Road:Send()
    local kind = self.row.kinds[self.sent % #self.row.kinds + 1]
    local car
    for i, idle in ipairs(self.idle) do
        if idle.kind == kind then
            car = table.remove(self.idle, i)
            break
        end
    end
    if not car then
        car = kit:Create(kind, self.object):GetLuaComp()
        car.kind, car.road = kind, self
        self.cars[#self.cars + 1] = car
    end
    car:Drive(self.row.way, self.row.speed, (crossing.time - self.due) * self.row.speed)
end

--- Whether nobody passes the crossing in the next seconds.
function Road:IsFree(seconds)
    for _, car in ipairs(self.cars) do
        local way = -car:Way() -- that it still has to go
        if car.object.Active and way > -1.8 and way < seconds * self.row.speed + 1.8 then
            return false
        end
    end
    return true
end

function Road:Stop()
    self.isStopped = true
    for _, car in ipairs(self.cars) do
        car:Brake()
    end
end

return Road
