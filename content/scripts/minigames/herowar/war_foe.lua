-- The red side: now and then it opens one road. It goes for what is weak, near and struck already, and helps its own.
local kit = require "war_kit"

local TIRING = 0.012 -- so much longer its soldiers need to follow each other, with each second: no war lasts for ever

local Foe = {}
Foe.__index = Foe

--- @param wait seconds until its first move
--- @param pace seconds between two moves
function Foe.new(map, wait, pace) return setmetatable({ map = map, wait = wait, pace = pace }, Foe) end

function Foe:Update(step)
    kit.sides.foe.interval = kit.sides.foe.interval + TIRING * step
    self.wait = self.wait - step
    if self.wait <= 0 then
        self.wait = self.wait + self.pace
        self:Move()
    end
end

function Foe:Move()
    local best, from, to = -math.huge, nil, nil
    for _, camp in ipairs(self.map.camps) do
        if camp.side == "foe" then
            self:Withdraw(camp)
            if #camp.ways < camp:CountRoads() then
                for _, goal in ipairs(self.map.camps) do
                    local worth = self:Judge(camp, goal)
                    if worth and worth > best then
                        best, from, to = worth, camp, goal
                    end
                end
            end
        end
    end
    if from then
        self.map:Connect(from, to)
    end
end

--- Nobody needs help any more there.
function Foe:Withdraw(camp)
    for i = #camp.ways, 1, -1 do
        local goal = camp.ways[i].to
        if goal.side == "foe" and not goal:IsStruck() then
            self.map:Cut(camp.ways[i])
        end
    end
end

--- @return how much a road there is worth, or nothing if there can't or needn't be any
function Foe:Judge(camp, goal)
    if goal == camp or goal.side == "foe" and not goal:IsStruck() or not self.map:IsFree(camp, goal) then
        return nil
    end
    local way, back = self.map:FindWay(camp, goal), self.map:FindWay(goal, camp)
    if way and way.isOpen or back and back.isOpen and back.side == "foe" then
        return nil
    end
    return (goal:IsStruck() and 6 or 0) - goal.number - 2 * camp:WayTo(goal)
end

return Foe
