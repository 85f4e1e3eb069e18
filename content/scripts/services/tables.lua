-- The tables of content/gamescp.
local Names = require "names"

local Tables = {}
local files, numbers, found = {}, {}, {}

local function read(number)
    assert(ExportGameSchemeToLua(number, files), "a table can't be read")
    return files[number][2]
end

--- Calls done when tables can be read.
function Tables.open(done)
    Client.War.Script.GameSchemeMgr.Instance:Init(function()
        for number, file in ipairs(read(0)) do
            numbers[file.name] = number
        end
        Names.check(numbers, "gamescp")
        done()
    end)
end

--- The records of a table in their order, from 1 on; and by their names, if they have any.
function Tables.get(name)
    if not found[name] then
        local records = read(numbers[name])
        for i = 1, #records do
            if records[i].name then
                records[records[i].name] = records[i]
            end
        end
        found[name] = Names.check(records, "gamescp/" .. name .. ".csv")
    end
    return found[name]
end

return Tables
