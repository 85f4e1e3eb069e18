-- Dinosaurs against cavemen. The player puts equal ones together; then he watches how what he has made fights.
local Fighter = require "dino_fighter"
local Lawn = require "dino_lawn"
local kit = require "dino_kit"
local Engine = Client.Engine
local Vector3, Vector4 = Client.System.Numerics.Vector3, Client.System.Numerics.Vector4
local Tweens, Chance = Engine.Tweens, Engine.Chance

local PATIENCE = 60 -- seconds; then the cavemen have won
local COLUMN, ROW, FRONT = 1.45, 2, 2.7 -- how the cavemen stand
local NEAREST, PACE = 4.4, 1.6 -- what the camera shows at least; how fast it comes
local HAIRS = { "spikes", "curls", "short" }

local Valley = {}
Valley.__index = Valley

function Valley.open(level)
    local self = setmetatable({ root = kit.root, level = level, men = {}, seen = {}, time = 0 }, Valley)
    self.numbers = {}
    for _, row in ipairs(kit:Rows("fighters")) do
        self.numbers[row.name] = row
    end
    self.lawn = Lawn.new(self.numbers)
    self.lawn.onMerge = function(dinosaur) self:Grow(dinosaur) end
    for _, row in ipairs(kit:Rows("levels", level)) do
        self:Place(row)
    end

    self.button = self.root:FindChild("Screen/Fight")
    self.button:Get(Engine.Button).Clicked:Add(function() self:Fight() end)
    if level == 1 then
        self.button.Active = false -- first he learns what makes him strong
        self:Point(self.lawn.dinosaurs[1].object:FindChild("all/body"), self.lawn.dinosaurs[2].object:FindChild("all/body"))
    end
    kit:EachFrame(function(step) self:Update(step) end)
end

function Valley:Point(...) kit.point(self.root:FindChild("Screen/Hand"), ...) end

--- Puts in what a row of levels.csv says.
function Valley:Place(row)
    if row.what:find("^dino") then
        self.seen[row.what] = true
        self.lawn:Add(kit:Asset(row.what .. ".template"), math.tointeger(row.column), row.row)
        return
    end
    local object = kit:CreateAt(row.what, row.column * COLUMN, 0, FRONT + row.row * ROW)
    object.Transform.LocalAngles = Vector3(0, 180 - 3 * row.column, 0)
    if row.what == "man" then
        kit:Asset("wear-hair-" .. HAIRS[#self.men % #HAIRS + 1] .. ".clip"):Sample(object, 0)
    elseif row.what == "chief" then
        object.Transform.LocalScale = Vector3(1.3, 1.3, 1.3)
    end
    local man = Fighter.new(object, self.numbers[row.what], row.might)
    self.men[#self.men + 1] = man
    if man.isMan and #self.men % 3 == 1 then
        man:Play("wave", 0.8)
    end
end

--- Two have become a larger one. If it is the first of its kind, it calls, and the cavemen jump.
function Valley:Grow(dinosaur)
    local name = dinosaur.numbers.name
    if not self.seen[name] then
        self.seen[name] = true
        dinosaur:Call()
        for _, man in ipairs(self.men) do
            Tweens.PunchPosition(man.mover, Vector3(0, Chance.Range(0.3, 0.6), 0), 0.4, 1)
            if man.isMan then
                man:Play("scared")
                kit:Later(Chance.Range(1.0, 2.0), function()
                    if man.clip == "scared" then
                        man:Play("idle")
                    end
                end)
            end
        end
    end
    if not self.button.Active then
        self.button.Active = true
        self:Point(self.button)
    end
    if not self.lawn:HasPair() then
        Tweens.ScaleTo(self.button.Transform, 1.08, 0.5):Loops(-1, Engine.Loop.BackAndForth)
    end
end

function Valley:Fight()
    if self.fighters then
        return
    end
    self.button.Active = false
    self:Point()
    kit:Play("go")
    self.view = self.root:FindChild("Camera"):Get(Engine.KeepInView)
    self.view.Margins = Vector4(0, 60, 0, 128) -- the button is gone
    self.fighters = {}
    local dinosaurs = self.lawn.dinosaurs
    for _, dinosaur in ipairs(dinosaurs) do
        dinosaur:Begin(self.men, function(victim) self:Count(victim) end)
        dinosaur:TurnTo(0, 0.3)
    end
    for _, man in ipairs(self.men) do
        man:Begin(dinosaurs, function(victim) self:Count(victim) end)
    end
    table.move(dinosaurs, 1, #dinosaurs, 1, self.fighters)
    table.move(self.men, 1, #self.men, #self.fighters + 1, self.fighters)
end

--- The camera stays as near as all who still stand allow.
function Valley:ComeNearer(step)
    local left, right, front, back = math.huge, -math.huge, math.huge, -math.huge
    for _, fighter in ipairs(self.fighters) do
        if fighter.life > 0 then
            left, right = math.min(left, fighter.x), math.max(right, fighter.x)
            front, back = math.min(front, fighter.z), math.max(back, fighter.z)
        end
    end
    local view, part = self.view, math.min(1, step * PACE)
    view.Center = view.Center + (Vector3((left + right) / 2, 1, (front + back) / 2) - view.Center) * part
    view.Size = view.Size + (Vector3(math.max(NEAREST, right - left + 2), 2, math.max(NEAREST, back - front + 2)) - view.Size) * part
end

function Valley:Update(step)
    if not self.fighters then
        self.lawn:Update(step)
    elseif not self.isOver and step > 0 then
        self.time = self.time + step
        for _, fighter in ipairs(self.fighters) do
            fighter:Look()
        end
        self:PushApart()
        self:ComeNearer(step)
        for _, fighter in ipairs(self.fighters) do
            if fighter.life > 0 then
                fighter:Update(step)
            end
        end
        if self.time > PATIENCE then
            self:End(false)
        end
    end
end

--- Nobody stands in another one.
function Valley:PushApart()
    for i, one in ipairs(self.fighters) do
        for j = i + 1, #self.fighters do
            local other = self.fighters[j]
            local x, z = other.x - one.x, other.z - one.z
            local room = one.numbers.body + other.numbers.body
            if one.life > 0 and other.life > 0 and math.abs(x) < room and math.abs(z) < room then
                local way = math.max(0.01, math.sqrt(x * x + z * z))
                if way < room then
                    local push = (room - way) / way / 2
                    one:Shift(-x * push, -z * push)
                    other:Shift(x * push, z * push)
                end
            end
        end
    end
end

--- Somebody has been struck: was he the last of his side?
function Valley:Count(victim)
    if self.isOver or victim.life > 0 then
        return
    end
    local side = victim.foes == self.men and self.lawn.dinosaurs or self.men
    for _, fighter in ipairs(side) do
        if fighter.life > 0 then
            return
        end
    end
    local time = self.root:Get(Client.SlowTimeSwitch)
    time:Slowmo(true)
    kit:Later(0.15, function() time:Slowmo(false) end)
    self:End(side == self.men)
end

function Valley:End(isWon)
    self.isOver = true
    for _, fighter in ipairs(self.fighters) do
        if fighter.life > 0 then
            fighter.isSafe = true -- from stones that still fly
            fighter.item:StopAgent(true)
            fighter:TurnTo(180, 0.3)
            fighter:Play(fighter.isMan and "dance" or "cheer", Chance.Range(0.9, 1.2))
        end
    end
    if isWon then
        self:Celebrate()
    else
        kit:Play("sigh")
        kit.game:Fail()
    end
end

function Valley:Celebrate()
    kit:Play("cheer")
    local strongest
    for _, dinosaur in ipairs(self.lawn.dinosaurs) do
        if dinosaur.life > 0 then
            kit:CreateAt("confetti", dinosaur.mover.Position.X, 1, dinosaur.mover.Position.Z)
            if not strongest or dinosaur.numbers.life > strongest.numbers.life then
                strongest = dinosaur
            end
        end
    end
    strongest:Call()
    kit.game:Success()
end

return kit:Game(Valley.open)
