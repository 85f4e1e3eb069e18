-- An astronaut sleeps on the moon. The player draws one line; it has to keep everything off him until the rocket has landed.
local Danger = require "rescue_danger"
local Lava = require "rescue_lava"
local kit = require "rescue_kit"
local Engine, Base = Client.Engine, Client.Vesk.MiniGameBase
local Numerics = Client.System.Numerics
local Vector2, Vector3 = Numerics.Vector2, Numerics.Vector3
local Tweens = Engine.Tweens

local LANDING = 5 -- seconds from the end of the line to the rescue
local SHORTEST = 0.4 -- shorter lines were only a touch
local BAR = 312 -- the width of the ink's bar
local ARCH = 5 -- ink for a whole one; with less, the bar isn't full from the start

local Rescue = {}
Rescue.__index = Rescue

function Rescue.open(level)
    Engine.Physics2D.Gravity = Vector2(0, -5)
    local self = setmetatable({ root = kit.root, level = level, dangers = {}, lava = Lava.new(), used = 0 }, Rescue)
    self.pen = self.root:FindChild("Eye/Pen"):Get(Client.Vesk.SaveHuman.LinesDrawer_SaveHuman)
    self.sleeper = self.root:FindChild("Sleeper")
    self.figure = self.sleeper:FindChild("Figure"):Get(Engine.Animation)
    self.rocket = self.root:FindChild("Rocket")
    for _, row in ipairs(kit:Rows("levels", level)) do
        self:Place(row)
    end
    for i = 1, 3 do
        Tweens.ScaleTo(self.root:FindChild("Star" .. i).Transform, 0.4, 0.7 + 0.3 * i):Loops(-1, Engine.Loop.BackAndForth)
    end
    Base.CollisionTriggerListener.Get(self.sleeper):RegisterCollisionEnter2D(function(contact)
        local other = contact.Other.Object
        if other.Tag == "Enemy" or Lava.isHot(other) then
            self:Wake()
        end
    end)
    self.sleeper:FindChild("Helmet"):SetParent(self.sleeper:FindChild("Figure/all/hips/body/head"), false)
    self.pen.Enabled = self.ink ~= nil
    self.root:FindChild("Screen/Ink").Active = self.ink ~= nil
    if self.ink then
        self:ShowInk()
    end
    self:Teach()
    kit:EachFrame(function(step) self:Update(step) end)
    self:Snore()
end

--- Puts in what a row of levels.csv says.
function Rescue:Place(row)
    if row.what == "ink" then
        self.ink = row.x
    elseif row.what == "man" then
        self.sleeper.Transform.LocalPosition = Vector3(row.x, row.y, 0)
    elseif row.what == "volcano" then
        self.lava:AddVolcano(row)
    elseif row.what == "hydrant" then
        self.lava:AddHydrant(row)
    elseif row.what == "ground" then
        self:MakeGround(row.y, row.vx, row.size)
    elseif row.what == "block" then
        local block = kit:CreateAt("block", row.x, row.y, 0)
        block:Get(Engine.SpriteRenderer).Size = Vector2(row.vx, row.vy)
        block:Get(Engine.BoxCollider2D).Size = Vector2(row.vx, row.vy)
        block:Get(Engine.BoxCollider2D).IsTrigger = not self.ink -- it only bears the hydrant, and the water flies past it
    else
        self.dangers[#self.dangers + 1] = Danger.new(row, self.sleeper, self.dangers)
    end
end

--- The moon, bent and perhaps aslope.
function Rescue:MakeGround(height, slope, bend)
    local moon = kit.place:FindChild("Moon")
    local points = Client.System.Collections.Generic.List(Vector2)()
    for x = -10, 10, 0.5 do
        points:Add(Vector2(x, -bend * x * x))
    end
    moon:Get(Engine.EdgeCollider2D).Points = points
    moon.Transform.LocalPosition = Vector3(0, height, 0)
    moon.Transform.LocalAngles = Vector3(0, 0, math.deg(math.atan(slope)))
    moon.Active = true
end

--- In the first level, the hand draws a roof over him; where there is only a hydrant, it holds the water into the lava.
function Rescue:Teach()
    local way = self.root:FindChild("Way")
    if not self.ink and #self.lava.volcanoes == 1 then
        local hand = self.root:FindChild("Screen/Hand")
        hand:Get(Base.PointingHand).Holds = true
        kit.point(hand, way:FindChild("Lava"))
    end
    if self.level > 1 then
        return
    end
    local places = {}
    for i = 1, 7 do
        places[i] = way:FindChild(tostring(i))
    end
    kit.point(self.root:FindChild("Screen/Hand"), table.unpack(places))
end

function Rescue:Snore()
    if not self.isOver then
        kit:Play("snore", 0.25)
        kit:Later(3.5, function() self:Snore() end)
    end
end

function Rescue:Update(step)
    if not self.ink and not self.isDrawn then
        if Engine.Input.WasPressed(Engine.Key.MouseLeft) and not Engine.Pointers.IsOverUi() and step > 0 then
            self:Begin()
        end
    elseif not self.isDrawn then
        self:FollowPen()
    elseif not self.isOver then
        self.time = self.time + step
        self.lava:Update(self.time)
        for _, danger in ipairs(self.dangers) do
            danger:Update(self.time)
            if danger:IsNear() then
                self:HoldBreath()
            end
        end
        self:Land()
    end
end

--- Takes the ink that the line needs, and ends it when there is none left.
function Rescue:FollowPen()
    local line = self.pen.currentLine
    self.pen.Enabled = Engine.Time.Scale > 0
    if line then
        self.line = line
        local points = line.points
        while self.used + 1 < #points do
            self.length = (self.length or 0) + (points[self.used + 1] - points[self.used]):Length()
            self.used = self.used + 1
        end
        self:ShowInk()
        if (self.length or 0) < self.ink then
            return
        end
        kit:Play("tick")
        self:CutLine(points, self.length - self.ink)
        self.pen:EndDraw()
    end
    if self.line and self.line.IsDestroyed then -- the finger was called off
        self.line, self.length, self.used = nil, nil, 0
        self:ShowInk()
    elseif self.line then
        self:EndLine()
    end
end

--- A quick finger leaves long steps, so the last one may go on where the ink has ended.
function Rescue:CutLine(points, surplus)
    local last, before = points[#points - 1], points[#points - 2]
    local stop = last + (before - last) * (surplus / (before - last):Length())
    points[#points - 1] = stop
    self.line.lineRenderer.Points[#points - 1] = Vector3(stop.X, stop.Y, 0)
end

function Rescue:ShowInk()
    local part = math.max(0, self.ink - (self.length or 0)) / math.max(self.ink, ARCH)
    self.root:FindChild("Screen/Ink/Fill").Transform.SizeDelta = Vector2(math.max(26, BAR * part), 30)
    self.root:FindChild("Screen/Ink/Fill").Active = part > 0
end

function Rescue:EndLine()
    local line, length = self.line, self.length or 0
    self.line, self.length, self.used = nil, nil, 0
    if length < SHORTEST then
        if #line.points > 1 then -- else the pen has taken it back
            line.Object:Destroy()
        end
        self:ShowInk()
        return
    end
    self.drawn = line.Object
    self.pen.Enabled = false
    kit:Play("place")
    self:Begin()
end

--- The storm breaks loose.
function Rescue:Begin()
    self.isDrawn, self.time = true, 0
    kit.point(self.root:FindChild("Screen/Hand"))
    self.lava:Begin()
    local place = self.sleeper.Transform.Position
    self.goal = Vector3(place.X + (place.X > 0 and -1.75 or 1.75), place.Y, 0)
    self.rocket.Active = true
    self.rocket:FindChild("Count").Transform.LocalPosition = Vector3(self.goal.X > 0 and -0.95 or 0.95, 0.1, 0)
    for _, danger in ipairs(self.dangers) do
        danger:GetReady(self.goal.X, self.dangers)
    end
    Tweens.ScaleTo(self.rocket:FindChild("Flame").Transform, 0.8, 0.12):Loops(-1, Engine.Loop.BackAndForth)
    self:Land()
end

--- That was close: for a moment, time goes slowly.
function Rescue:HoldBreath()
    local time = self.root:Get(Client.SlowTimeSwitch)
    time:Slowmo(true)
    kit:Later(0.1, function() time:Slowmo(false) end)
end

--- The rocket hangs above, and counts; then it comes down.
function Rescue:Land()
    local left = LANDING - self.time
    local count = math.ceil(left)
    if count ~= self.count then
        self.count = count
        local text = self.rocket:FindChild("Count")
        text:Get(Engine.TextMesh).Content = count > 0 and tostring(count) or ""
        text.Transform.LocalScale = Vector3(1.5, 1.5, 1)
        Tweens.ScaleTo(text.Transform, 1, 0.3)
        if count > 0 then
            kit:Play("tick", 0.5)
        end
    end
    local height = 2 - 0.25 * self.time
    self.rocket.Transform.Position = Vector3(self.goal.X, height + 0.05 * math.sin(8 * self.time), 0)
    if left <= 0 then
        self:Save()
    end
end

--- All is quiet; two helpers carry him into the rocket, asleep.
function Rescue:Save()
    self.isOver = true
    self.lava:Stop()
    for _, danger in ipairs(self.dangers) do
        danger:Vanish()
    end
    local place = self.sleeper.Transform.Position
    self.goal = Vector3(place.X + (self.goal.X > place.X and 1.1 or -1.1), place.Y, 0) -- close by: some levels have little ground
    Tweens.MoveTo(self.rocket.Transform, self.goal, 0.7):Ease(Engine.Ease.OutQuad):OnComplete(function()
        kit:Play("land", 0.5)
        kit:CreateAt("dust", self.goal.X, self.goal.Y, 0)
        self.rocket:FindChild("Flame").Active = false
        self:Carry()
        kit.game:Success()
    end)
    kit:Play("cheer", 0.4)
    if self.drawn then
        self.drawn:Destroy()
    end
end

function Rescue:Carry()
    local place = self.sleeper.Transform.Position
    local function goIn(who, side)
        Tweens.MoveTo(who, self.goal + Vector3(side, 0, 0), 0.5):OnComplete(function()
            Tweens.MoveTo(who, self.goal + Vector3(0, 0.7, 0), 0.25)
            Tweens.ScaleTo(who, 0, 0.25)
        end)
    end
    for i = 1, 2 do
        local helper, side = self.root:FindChild("Helper" .. i).Transform, i == 1 and -0.62 or 0.62
        helper.Position = self.goal
        helper.Object.Active = true
        Tweens.MoveTo(helper, place + Vector3(side, 0, 0), 0.45)
        kit:Later(0.6, function() goIn(helper, side) end)
    end
    kit:Later(0.6, function() goIn(self.sleeper.Transform, 0) end)
end

--- Something has touched him. He leaps up; who did it is sorry.
function Rescue:Wake()
    if self.isOver then
        return
    end
    self.isOver = true
    self.lava:Stop()
    kit:Play("hurt")
    self.figure:Play("hit")
    local mover = self.sleeper.Transform
    local place = mover.Position
    kit:CreateAt("sparkle", place.X, place.Y + 1.7, 0)
    kit:Glide(0, 1, 0.5, function(part) mover.Position = place + Vector3(0, math.sin(math.pi * part) * 0.9, 0) end):OnComplete(function()
        self.figure:Play("lose")
        kit:Play("sigh")
    end)
    for _, danger in ipairs(self.dangers) do
        danger:Regret()
    end
    kit.game:Fail()
end

return kit:Game(Rescue.open)
