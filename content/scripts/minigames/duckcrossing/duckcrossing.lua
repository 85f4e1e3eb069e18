-- Ducklings cross the roads to their mother, each when the player opens a gate for him. The objects of this game are
-- scripts themselves: a template says which one (see lua_nodes.lua). The level is "crossing.lua"; begin there.
local LuaNodes = require "lua_nodes"
local kit = require "crossing_kit"

local KINDS = { car = true, truck = true, bus = true, snake = true }

return kit:Game(function(level)
    kit.roads = kit:Rows("levels", level)
    for _, row in ipairs(kit.roads) do
        row.kinds = kit.words(row, "cars", KINDS)
        if #row.gaps == 0 then
            error(row.place .. ": there are no gaps between the cars", 0)
        end
    end
    LuaNodes.begin()
end)
