-- A dinosaur or one of the cavemen: goes for the nearest foe, and strikes as soon as he is within reach.
local kit = require "dino_kit"
local Engine, Dinosaur = Client.Engine, Client.Vesk.MergeDinosaur
local Vector3 = Client.System.Numerics.Vector3
local Tweens, Chance = Engine.Tweens, Engine.Chance

local THINKING = 0.2 -- seconds between two looks round
local ATTACK = 0.8 -- as long the clips take
local PUSH = 0.4 -- how far a blow throws
local ASIDE = 0.7 -- share of his reach by which he passes a foe, so that one sees both
local EDGE = 2 -- so far aside they fight
local FELT = 0.25 -- smaller blows, as a share of the whole life, don't throw anybody
local PALE = select(2, Engine.Color.TryParse("#9a9aa2")) -- so one sees in the crowd who is out

--- A place to go to, not too far aside.
local function goalAt(x, height, z) return Vector3(math.max(-EDGE, math.min(EDGE, x)), height, z) end

local Fighter = {}
Fighter.__index = Fighter

--- @param numbers the row of fighters.csv
--- @param might multiplies life and blows
function Fighter.new(object, numbers, might)
    local self = setmetatable({ object = object, numbers = numbers, might = might or 1 }, Fighter)
    self.isDinosaur = numbers.name:find("^dino") ~= nil
    self.isMan = not self.isDinosaur and numbers.name ~= "mammoth"
    self.life = numbers.life * self.might
    self.mover = object.Transform
    self.animation = object:Get(Engine.Animation)
    self.item = object:Get(Dinosaur.ItemContain)
    self.agent = object:Get(Dinosaur.Agent)
    self.agent.Speed = numbers.speed
    self:Play("idle", Chance.Range(0.6, 1.2)) -- nobody breathes in step
    return self
end

function Fighter:Play(clip, speed)
    self.animation.Speed = speed or 1
    self.animation:Play(clip)
    self.clip = clip
end

--- Its own voice.
function Fighter:Call()
    for _, voice in pairs(self.item.soundclipArr) do
        kit.root:Get(Engine.SoundSource):PlayOneShot(voice)
    end
end

function Fighter:TurnTo(angle, seconds)
    Tweens.TurnTo(self.mover, Vector3(0, angle, 0), seconds or 0.15)
end

--- From now on it fights.
-- @param foes all whom it may strike
-- @param onStrike is called for each blow, with who is struck
function Fighter:Begin(foes, onStrike)
    self.foes, self.onStrike, self.wait = foes, onStrike, Chance.Range(0, THINKING)
    local hear = Dinosaur.AnimatorEventListener.Get(self.object)
    hear:RegisterAttackBegin(function() self.victim = self:FindNearest() end)
    hear:RegisterAttackMiddle(function() self:Strike() end)
    hear:RegisterAttackDone(function() self.isStriking, self.wait = false, 0 end)
end

--- Where it is now. To be called once in a frame: asking the engine costs time.
function Fighter:Look()
    local place = self.mover.Position
    self.x, self.z = place.X, place.Z
end

function Fighter:Shift(x, z)
    self.x, self.z = self.x + x, self.z + z
    self.mover.Position = Vector3(self.x, 0, self.z)
end

function Fighter:Update(step)
    self.wait = self.wait - step
    if self.isStriking or self.wait > 0 then
        return
    end
    self.wait = self.wait + THINKING
    local foe, way = self:FindNearest()
    if not foe then
        self:Rest()
    else
        self:TurnTo(math.deg(math.atan(foe.x - self.x, foe.z - self.z)))
        if way <= self.numbers.reach + foe.numbers.body then
            self.isStriking = true
            self.item:StopAgent(true)
            self:Play("attack", ATTACK / self.numbers.pause)
        else
            self:WalkTo(foe)
        end
    end
end

function Fighter:WalkTo(foe)
    local aside = ASIDE * (self.numbers.reach + foe.numbers.body) * (self.isDinosaur and -1 or 1)
    self.agent.Destination = goalAt(foe.x + aside, 0, foe.z)
    self.item:StopAgent(false)
    local clip = self.isMan and "run" or "walk"
    if self.clip ~= clip then
        self:Play(clip, self.numbers.speed / (self.isMan and 3.2 or 2))
    end
end

function Fighter:Rest()
    self.item:StopAgent(true)
    if self.clip ~= "idle" then
        self:Play("idle")
    end
end

--- @return who is nearest, and how far away he is
function Fighter:FindNearest()
    local nearest, least = nil, math.huge
    for _, foe in ipairs(self.foes) do
        local way = self:WayTo(foe)
        if foe.life > 0 and way < least then
            nearest, least = foe, way
        end
    end
    return nearest, least
end

function Fighter:WayTo(other) return math.sqrt((other.x - self.x) ^ 2 + (other.z - self.z) ^ 2) end

--- The moment in which a bite, a club or a hand comes down.
function Fighter:Strike()
    local victim = self.victim
    if self.life <= 0 or not victim or victim.life <= 0 then
        return
    end
    local blow = self.numbers.blow * self.might * Chance.Range(0.9, 1.1)
    if self.numbers.name == "thrower" then
        self:Throw(victim, blow)
    elseif self.numbers.name == "mammoth" then -- he sweeps away all who stand about him
        for _, foe in ipairs(self.foes) do
            if foe.life > 0 and self:WayTo(foe) < self.numbers.reach + foe.numbers.body then
                foe:Suffer(blow, self)
            end
        end
    else
        victim:Suffer(blow, self)
    end
end

function Fighter:Throw(victim, blow)
    local stone = kit:CreateAt("pebble", self.x, 1.5, self.z)
    local from, to = stone.Transform.Position, Vector3(victim.x, victim.numbers.height * 0.6, victim.z)
    kit:Play("throw", 0.5)
    kit:Glide(0, 1, 0.3, function(part)
        stone.Transform.Position = from + (to - from) * part + Vector3(0, math.sin(math.pi * part) * 0.8, 0)
    end):OnComplete(function()
        stone:Destroy()
        if victim.life > 0 and not victim.isSafe then
            victim:Suffer(blow, self)
        end
    end)
end

function Fighter:Suffer(blow, by)
    self.life = self.life - blow
    kit:CreateAt("hit", self.x, self.numbers.height * 0.6, self.z - 0.4)
    if blow > 80 then
        kit:Play("hit-hard", 0.7)
    end
    if self.life <= 0 then
        self:Fall()
    end
    if blow > FELT * self.numbers.life * self.might then
        self:Fly(by)
    end
    by.onStrike(self)
end

function Fighter:Fly(by)
    local x, z = self.x - by.x, self.z - by.z
    local way = math.max(0.1, math.sqrt(x * x + z * z))
    Tweens.MoveTo(self.mover, goalAt(self.x + x / way * PUSH, self.lying or 0, self.z + z / way * PUSH), 0.12)
    if self.life > 0 and not self.isStriking and self.clip ~= "hit" then
        self:Play("hit")
        self.item:StopAgent(true)
        self.wait = 0.3
    end
end

--- Dinosaurs lie on their backs and paddle; cavemen see stars, and run home.
function Fighter:Fall()
    self.item:StopAgent(true)
    if self.isDinosaur then
        self:Play("out")
        self.object:Get(Engine.Dyed):Set("paint", PALE)
        self.lying = self.numbers.height - 0.5 -- he rests on his head
        Tweens.MoveYTo(self.mover, self.lying, 0.4)
        kit:Later(0.7, function() self:Play("paddle") end)
    elseif self.isMan then
        kit:Play("hurt", 0.6)
        self:Play("out")
        kit:Later(0.9, function()
            kit:CreateAt("sparkle", self.mover.Position.X, 0.8, self.mover.Position.Z)
            self:Play("rise")
        end)
        kit:Later(2, function() self:RunHome("run") end)
    else
        self:Call()
        self:Play("hit")
        kit:Later(0.4, function() self:RunHome("walk") end)
    end
end

function Fighter:RunHome(clip)
    local place = self.mover.Position
    local home = Vector3(place.X + (place.X < 0 and -6 or 6), 0, place.Z + 5)
    self:TurnTo(math.deg(math.atan(home.X - place.X, home.Z - place.Z)))
    self:Play(clip, 1.3)
    Tweens.MoveTo(self.mover, home, 2.2):OnComplete(function() self.object.Active = false end)
end

return Fighter
