-- Ducklings cross the roads to their mother, each when the player opens a gate for him. The objects of this game are
-- scripts themselves: a template says which one (see lua_nodes.lua). The level is "crossing.lua"; begin there.
local LuaNodes = require "lua_nodes"
local kit = require "crossing_kit"

return kit:Game(LuaNodes.begin)
