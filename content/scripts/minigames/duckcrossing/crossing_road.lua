-- A road and its traffic. Each car sets out so that it passes the crossing in its second, however wide the window is.
local kit = require "crossing_kit"

local Road = {}

local FAR = 14 -- where cars come from, and where they have gone
local NEAR = 2.6 -- from a car's middle

--- @param row of levels.csv: which way they drive, how fast, when the first passes, the seconds between them, and their kinds
function Road:Open(row, number)
    self.row, self.number = row, number
    self.gate = self.node:GetLuaCompInChildren("crossing_gate")
    self.cars, self.idle = {}, {}
    self.sent, self.due = 0, row.first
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
