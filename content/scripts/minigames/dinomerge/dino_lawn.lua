-- The lawn on which dinosaurs stand until the fight. Two of a kind that are put together become a larger one.
local Fighter = require "dino_fighter"
local kit = require "dino_kit"
local Engine, Base = Client.Engine, Client.Vesk.MiniGameBase
local Numerics = Client.System.Numerics
local Vector3, Quaternion = Numerics.Vector3, Numerics.Quaternion
local Tweens, Input = Engine.Tweens, Engine.Input

local STEP, FRONT, SURFACE = 1.3, -1.4, 0.07 -- between two places; where the front row is, and how high
local NEAR = 0.8 -- so near a finger has to come
local LIFT = 0.5

local Lawn = {}
Lawn.__index = Lawn

--- @param numbers the rows of fighters.csv by their names
function Lawn.new(numbers)
    return setmetatable({ numbers = numbers, dinosaurs = {}, glows = {}, eye = kit.root:FindChild("Camera"):Get(Engine.Camera) }, Lawn)
end

--- The middle of a place: columns from -2 to 2, rows from 0 (in front) to 2.
local function pointOf(column, row) return Vector3(column * STEP, SURFACE, FRONT - row * STEP) end

function Lawn:Add(template, column, row)
    local object = Engine.Scene.Create(template, pointOf(column, row), Quaternion.Identity, kit.root)
    object.Transform.LocalAngles = Vector3(0, 180 + 8 * column, 0) -- they look at the player
    local dinosaur = Fighter.new(object, self.numbers[template.Name])
    dinosaur.column, dinosaur.row = column, row
    self.dinosaurs[#self.dinosaurs + 1] = dinosaur
    return dinosaur
end

function Lawn:At(column, row)
    for _, dinosaur in ipairs(self.dinosaurs) do
        if dinosaur.column == column and dinosaur.row == row then
            return dinosaur
        end
    end
end

--- Whether two of a kind are left that could become one.
function Lawn:HasPair()
    local found = {}
    for _, dinosaur in ipairs(self.dinosaurs) do
        local name = dinosaur.numbers.name
        if found[name] and dinosaur.item.item_obj then
            return true
        end
        found[name] = true
    end
    return false
end

function Lawn:Update(step)
    if self.held and (step == 0 or not Input.IsHeld(Engine.Key.MouseLeft)) then
        self:Drop(Input.WasReleased(Engine.Key.MouseLeft))
    elseif self.held then
        self:Drag()
    elseif step > 0 and Input.WasPressed(Engine.Key.MouseLeft) then
        self:PickUp()
    end
end

--- The point under the finger, at a height.
function Lawn:FingerAt(height)
    local ray = self.eye:RayThrough(Input.Pointer)
    local point = ray:PointAt((height - ray.Origin.Y) / ray.Direction.Y)
    return point.X, point.Z
end

function Lawn:PickUp()
    local least = NEAR
    for _, dinosaur in ipairs(self.dinosaurs) do
        local x, z = self:FingerAt(dinosaur.numbers.height / 2)
        local place = dinosaur.mover.Position
        local way = math.max(math.abs(x - place.X), math.abs(z - place.Z))
        if way < least then
            least, self.held, self.fromX, self.fromZ = way, dinosaur, x, z
        end
    end
    if not self.held then
        return
    end
    kit:Play("pick-up")
    Tweens.Kill(self.held.mover)
    for _, other in ipairs(self.dinosaurs) do
        if other ~= self.held and other.numbers == self.held.numbers and other.item.item_obj then
            self:Hop(other)
        end
    end
end

--- This one would be glad to see the one that is held.
function Lawn:Hop(dinosaur)
    local place = pointOf(dinosaur.column, dinosaur.row)
    self.glows[#self.glows + 1] = kit:CreateAt("glow", place.X, SURFACE + 0.03, place.Z)
    dinosaur:Play("cheer", 0.9)
end

function Lawn:Drag()
    local x, z = self:FingerAt(self.held.numbers.height / 2)
    local start = pointOf(self.held.column, self.held.row)
    x, z = start.X + x - self.fromX, start.Z + z - self.fromZ
    self.held.mover.Position = Vector3(x, SURFACE + LIFT, z)
    self.x, self.z = x, z
end

function Lawn:Drop(isMeant)
    local held = self.held
    self.held = nil
    for i = #self.glows, 1, -1 do
        table.remove(self.glows):Destroy()
    end
    for _, dinosaur in ipairs(self.dinosaurs) do
        if dinosaur.clip == "cheer" then
            dinosaur:Play("idle")
        end
    end

    local column, row = held.column, held.row
    if isMeant and self.x then
        column = math.max(-2, math.min(2, math.floor(self.x / STEP + 0.5)))
        row = math.max(0, math.min(2, math.floor((FRONT - self.z) / STEP + 0.5)))
        if math.abs(self.z - FRONT + row * STEP) > STEP or math.abs(self.x - column * STEP) > STEP then
            column, row = held.column, held.row -- beside the lawn
        end
    end
    self.x = nil
    local other = self:At(column, row)
    if other and other ~= held then
        if other.numbers == held.numbers and held.item.item_obj then
            self:Merge(held, other)
            return
        end
        Base.Refusal.Show(other.object)
    else
        held.column, held.row = column, row
        kit:Play("place", 0.7)
    end
    Tweens.MoveTo(held.mover, pointOf(held.column, held.row), 0.15)
end

function Lawn:Merge(one, other)
    for i = #self.dinosaurs, 1, -1 do
        if self.dinosaurs[i] == one or self.dinosaurs[i] == other then
            table.remove(self.dinosaurs, i)
        end
    end
    local larger = self:Add(one.item.item_obj, other.column, other.row)
    one.object:Destroy()
    other.object:Destroy()
    local place = larger.mover.Position
    kit:CreateAt("poof", place.X, larger.numbers.height * 0.5, place.Z - 0.5)
    kit:Play("merge")
    larger:Play("merge")
    kit:Later(0.45, function()
        if larger.clip == "merge" then
            larger:Play("idle")
        end
    end)
    self.onMerge(larger)
end

return Lawn
