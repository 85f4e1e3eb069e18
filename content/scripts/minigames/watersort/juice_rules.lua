-- What may be poured where. A glass is { holds = 4, units = { "berry", "sun" } }, from the bottom up. Some take one juice only (only),
-- some have a cork until a juice is done (opens).
local Rules = {}

--- How many units of one juice lie on top.
local function topOf(glass)
    local units, count = glass.units, 0
    while count < #units and units[#units - count] == units[#units] do
        count = count + 1
    end
    return count
end

--- Full of one juice. A cup never is: it has to end empty.
function Rules.isDone(glass) return glass.holds == 4 and topOf(glass) == 4 end

local function isCorked(glasses, glass)
    if not glass.opens then
        return false
    end
    for _, other in ipairs(glasses) do
        if Rules.isDone(other) and other.units[1] == glass.opens then
            return false
        end
    end
    return true
end

function Rules.isOpen(glasses, glass) return not isCorked(glasses, glass) and not Rules.isDone(glass) end

function Rules.canGive(glasses, glass) return #glass.units > 0 and Rules.isOpen(glasses, glass) end

--- How many units go over: all that fit; none where they may not.
function Rules.amount(glasses, from, to)
    local juice = from.units[#from.units]
    if from == to or not Rules.canGive(glasses, from) or not Rules.isOpen(glasses, to) or (to.only and to.only ~= juice) then
        return 0
    end
    if #to.units > 0 and to.units[#to.units] ~= juice then
        return 0
    end
    return math.min(topOf(from), to.holds - #to.units)
end

function Rules.pour(glasses, from, to)
    local count = Rules.amount(glasses, from, to)
    for _ = 1, count do
        to.units[#to.units + 1] = table.remove(from.units)
    end
    return count
end

function Rules.isWon(glasses)
    for _, glass in ipairs(glasses) do
        if #glass.units > 0 and not Rules.isDone(glass) then
            return false
        end
    end
    return true
end

local function copy(glasses)
    local copies = {}
    for i, glass in ipairs(glasses) do
        copies[i] = { holds = glass.holds, only = glass.only, opens = glass.opens, units = table.move(glass.units, 1, #glass.units, 1, {}) }
    end
    return copies
end

local function nameOf(glasses)
    local names = {}
    for i, glass in ipairs(glasses) do
        names[i] = table.concat(glass.units, " ")
    end
    return table.concat(names, ",")
end

--- Whether no pour changes anything any more: juice can be moved about, but never lays another one bare, nor gets a glass done.
function Rules.isStuck(glasses)
    local seen, waiting = { [nameOf(glasses)] = true }, { glasses }
    while #waiting > 0 do
        local now = table.remove(waiting)
        for i, from in ipairs(now) do
            for j, to in ipairs(now) do
                local count = Rules.amount(now, from, to)
                if count > 0 then
                    if (count == topOf(from) and count < #from.units) or topOf(to) + count == 4 then
                        return false
                    end
                    local next = copy(now)
                    Rules.pour(next, next[i], next[j])
                    local name = nameOf(next)
                    if not seen[name] then
                        seen[name] = true
                        waiting[#waiting + 1] = next
                    end
                end
            end
        end
    end
    return true
end

return Rules
