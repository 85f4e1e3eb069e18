-- A runner claps the hands that are held out to him. Each clap makes him stronger for the last one, with a giant.
local Street = require "slap_street"
local kit = require "slap_kit"
local Engine, Runner = Client.Engine, Client.Vesk.HandRunner
local Numerics = Client.System.Numerics
local Vector2, Vector3 = Numerics.Vector2, Numerics.Vector3
local Tweens = Engine.Tweens

local PACE, SPRINT, ASIDE = 5, 6, 7 -- units a second: forwards, after five claps in a row, and aside
local MOST = 2 -- how far he can go aside
local REACH = 1.3 -- his way for the finger's
local BEFORE = 8 -- so far before the giant the camera begins to draw back; halfway there the runner goes to the middle by himself
local STRETCH = 0.75 -- so far before a hand he begins to clap
local BAR = 402 -- the width of the bar of his strength
local SEEN = 0.7 -- seconds; a count that stays would hide who stands in the middle of the road

local Race = {}
Race.__index = Race

function Race.open(level)
    local self = setmetatable({ root = kit.root, claps = 0, inRow = 0, isSprinting = false, x = 0, goal = 0 }, Race)
    self.runner = self.root:FindChild("Runner")
    self.animator = self.runner:Get(Engine.Animator)
    self.slap = self.runner:Get(Runner.PlayerAniCtrl)
    self.camera = self.root:FindChild("Camera")
    self.eye = self.camera:Get(Engine.Camera)
    self.giant = self.root:FindChild("Giant")

    local rows = kit:Rows("levels", level)
    local last = table.remove(rows)
    self.finish, self.needed = last.z, math.tointeger(last.x)
    self.giant.Transform.Position = Vector3(0, 0, self.finish + 3)
    self.root:FindChild("Finish").Transform.Position = Vector3(0, 0, self.finish + 8)
    self.street = Street.new(rows, self.finish)
    self:ShowStrength()

    if level == 1 then
        kit.point(self.root:FindChild("Screen/Hand"), self.root:FindChild("Screen/From"), self.root:FindChild("Screen/To"))
    end
    kit:EachFrame(function(step) self:Update(step) end)
end

function Race:Update(step)
    if self.isOver or step == 0 then
        return
    end
    self:FollowFinger(step)
    local z = self.runner.Transform.Position.Z
    if not self.isAtGiant then
        z = math.min(self.finish, z + (self.isSprinting and SPRINT or PACE) * step)
    end
    self.runner.Transform.Position = Vector3(self.x, 0, z)
    local near = math.max(0, 1 - (self.finish - z) / BEFORE) -- the giant needs more room
    self.camera.Transform.Position = Vector3(self.x / 3, 5.5 + 0.8 * near, z - 7.3 - 2.7 * near)

    for _, person in ipairs(self.street:Near(z, STRETCH)) do
        self:Meet(person, z)
    end
    if self.street:IsHit(self.x, z) then
        self:Fly()
    elseif z >= self.finish and not self.isAtGiant then
        self:MeetGiant()
    end
end

function Race:FollowFinger(step)
    if Engine.Input.IsHeld(Engine.Key.MouseLeft) and not Engine.Input.WasPressed(Engine.Key.MouseLeft) then
        local seen = self.eye.Area.Height / 9 -- pixels of a unit, where he runs
        self.goal = math.max(-MOST, math.min(MOST, self.goal + Engine.Input.PointerDelta.X / seen * REACH))
        if math.abs(self.goal) > 0.5 and not self.hasLearnt then
            self.hasLearnt = true
            kit.point(self.root:FindChild("Screen/Hand"))
        end
    end
    if self.runner.Transform.Position.Z > self.finish - BEFORE / 2 then
        self.goal = 0
        self.root:FindChild("Screen/Count").Active = false -- it would hide the giant's face
    end
    local way = self.goal - self.x
    self.x = self.x + math.max(-ASIDE * step, math.min(ASIDE * step, way))
    self.runner.Transform.LocalAngles = Vector3(0, math.max(-25, math.min(25, way * 30)), 0)
end

--- He comes to somebody at the side, who stands before him by the length of an arm.
function Race:Meet(person, z)
    local isNear = math.abs(person.x - self.x) <= person.reach
    if person.isPolice then
        if isNear then
            self:Slip(person)
        end
    elseif isNear then
        self:Clap(person)
    else
        self:Miss(person)
    end
end

function Race:Clap(person)
    self:CountRow(self.inRow + 1)
    self.slap:PlayCtrl(self.isSprinting, person.object.Transform) -- twice in a frame becomes a clap with both hands
    kit:Later(0.14, function()
        self:AddClaps(1)
        person:Cheer()
        local place = (person.object.Transform.Position + self.runner.Transform.Position) * 0.5
        kit:CreateAt("hit", place.X, 1.45, person.z)
        kit:Play("punch")
        if self.lastRow == person.z then -- the other hand has clapped as well
            kit:CreateAt("confetti", self.x, 1.2, person.z + 1)
            self.eye:Shake(0.12, 0.25)
        end
        self.lastRow = person.z
    end)
end

function Race:Miss(person)
    person:Miss()
    self:CountRow(0)
end

--- From five claps in a row on he sprints, until he misses one.
function Race:CountRow(number)
    self.inRow = number
    if self.isSprinting ~= (number >= 5) then
        self.isSprinting = number >= 5
        self.animator:SetBool("Sprint", self.isSprinting)
        self.runner:FindChild("Wind").Active = self.isSprinting
        kit:Play(self.isSprinting and "go" or "brake", 0.5)
    end
end

--- Policemen keep their hands to themselves. Who runs into one loses strength.
function Race:Slip(person)
    self:CountRow(0)
    self:AddClaps(-2)
    kit:Play("horn")
    kit:Play("hurt", 0.7)
    person:Whistle()
    Tweens.SpinLocalTo(self.runner:FindChild("all").Transform, Vector3(0, 360, 0), 0.5)
    self.eye:Shake(0.15, 0.3)
end

function Race:AddClaps(number)
    self.claps = math.max(0, self.claps + number)
    self:ShowStrength()
    local count = self.root:FindChild("Screen/Count")
    count.Active = true
    count:Get(Engine.Text).Content = "×" .. self.claps
    Tweens.Kill(count.Transform)
    count.Transform.LocalScale = Vector3(1.6, 1.6, 1)
    Tweens.ScaleTo(count.Transform, 1, 0.25):Ease(Engine.Ease.OutBack)
    Tweens.ScaleTo(count.Transform, 0, 0.15):Delay(SEEN):OnComplete(function() count.Active = false end)
end

--- The bar is full when he is strong enough for the giant.
function Race:ShowStrength()
    local part = math.min(1, self.claps / self.needed)
    local fill = self.root:FindChild("Screen/Power/Fill")
    fill.Active = part > 0
    fill.Transform.SizeDelta = Vector2(math.max(30, BAR * part), 30)
    if part == 1 and not self.isStrong then
        kit:Play("grow", 0.6)
        Tweens.PunchScale(self.root:FindChild("Screen/Power").Transform, Vector3(0.15, 0.3, 0), 0.4)
    end
    self.isStrong = part == 1
end

--- A roller throws him off the road.
function Race:Fly()
    self.isOver = true
    self:CountRow(0)
    kit:Play("spring")
    kit:Play("hurt")
    self.animator:SetBool("Out", true)
    local mover = self.runner.Transform
    local from = mover.Position
    local way = Vector3((self.x < 0 and -0.9 or 0.9) - self.x, 0, -0.9) -- before the roller, where he is still seen
    kit:Glide(0, 1, 0.7, function(part)
        mover.Position = from + way * part + Vector3(0, 2.2 * math.sin(math.pi * part), 0)
    end):OnComplete(function()
        kit:CreateAt("sparkle", mover.Position.X, 1.5, mover.Position.Z)
        kit:Play("sigh")
    end)
    self.street:Cheer(false)
    kit.game:Fail()
end

--- Slowly, both lift their hands …
function Race:MeetGiant()
    self.isAtGiant = true
    kit.point(self.root:FindChild("Screen/Hand"))
    self:CountRow(0)
    local time = self.root:Get(Client.SlowTimeSwitch)
    time:Slowmo(true)
    self.slap:PlayCtrl(false, self.giant.Transform)
    kit:Later(0.12, function()
        time:Slowmo(false)
        self.isOver = true
        if self.isStrong then
            self:Win()
        else
            self:Lose()
        end
    end)
end

--- … and he flies over the roofs.
function Race:Win()
    kit:Play("explosion-small")
    kit:Play("cheer")
    kit:CreateAt("hit", self.x, 2.4, self.finish + 1.5)
    kit:CreateAt("confetti", -1.5, 1, self.finish + 3)
    kit:CreateAt("confetti", 1.5, 1, self.finish + 3)
    self.eye:Shake(0.4, 0.5)
    self.giant:Get(Runner.BossCtrl):AddForceToBoss()
    self.root:FindChild("Screen/Power").Active = false
    Tweens.TurnTo(self.camera.Transform, Vector3(8, 0, 0), 0.5) -- we look after him
    Tweens.SpinLocalTo(self.giant:FindChild("body").Transform, Vector3(-720, 0, 0), 2)
    self.animator:SetTrigger("Win")
    self.street:Cheer(true)
    kit.game:Success()
end

--- The giant hardly felt it, and hops with laughter.
function Race:Lose()
    self.animator.Enabled = false
    self.runner.Transform.LocalAngles = Vector3(0, 180, 0)
    self.runner:Add(Engine.Animation).Clips:Add(kit:Asset("sad.clip"))
    self.runner:Get(Engine.Animation):Play("sad")
    local giant = self.giant.Transform
    Tweens.MoveTo(giant, giant.Position + Vector3(0, 0.5, 0), 0.2):Ease(Engine.Ease.OutQuad):Loops(12, Engine.Loop.BackAndForth)
    kit:Play("sigh")
    self.street:Cheer(false)
    kit.game:Fail()
end

return kit:Game(Race.open)
