-- A car, truck or bus. It drives on and on; when it has left the picture, its road sends it again.
local kit = require "crossing_kit"
local Engine, Library = Client.Engine, Client.lib_Tarnvo
local Vector3 = Client.System.Numerics.Vector3

local Car = { front = 0.8 } -- how far before its middle the picture's edge is when it has surely been seen

local PUSH = 2.5 -- how fast a body of this game is for each 1 of its speed
local COLORS = { "#3b7cef", "#ea4260", "#4dbf5b", "#ff8a3c" }
local painted = 0

function Car:OnEnable()
    self.move = self.object:Get(Library.SingleMove)
    self.body = self.object:Get(Engine.Body3D)
    local dye = self.object:Find(Engine.Dyed)
    if dye then
        painted = painted + 1
        dye:Set("paint", select(2, Engine.Color.TryParse(COLORS[painted % #COLORS + 1])))
    end
end

--- @param way 1 to the right, -1 to the left
--- @param x how far it is past the crossing, mostly below 0
function Car:Drive(way, speed, x)
    self.way, self.hasWarned = way, false
    self.object.Transform.LocalPosition = Vector3(way * x, 0.03, 0)
    self.object.Transform.LocalAngles = Vector3(0, 90 * way, 0)
    self.object.Active = true
    self.move.speed, self.move.isMove = speed / PUSH, true
    self.body.Velocity = Vector3(way * speed, 0, 0)
end

--- How far it is past the crossing.
function Car:Way() return self.object.Transform.Position.X * self.way end

function Car:OnViewLeave()
    if self:Way() > 0 and not self.road.isStopped then
        self.object.Active = false
        table.insert(self.road.idle, self)
    end
end

function Car:Brake() self.move.isMove = false end

return Car
