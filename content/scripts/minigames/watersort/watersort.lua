-- The juice bar: pour equal juices together until each glass holds one colour.
local Glass = require "juice_glass"
local Rules = require "juice_rules"
local kit = require("game_kit").new("watersort")
local Engine, Base = Client.Engine, Client.Vesk.MiniGameBase
local Vector2 = Client.System.Numerics.Vector2
local Tweens = Engine.Tweens

local RISE, FLIGHT, UNIT, LAST_UNIT = 0.12, 0.2, 0.18, 0.35 -- seconds
local HEIGHT = 40 -- how far a chosen glass rises
local CHEER = 1.6
local READING = 1 -- why the level is lost, before it is
local EDGE = 350 -- how far the picture reaches to either side in narrow windows

kit:Need("%s.template", "bar", "glass", "cup", "stream")
kit:Need("%s.csv", "levels")
kit:Need("art/%s.sprite", "mark-berry", "mark-sun", "mark-leaf", "mark-sea", "mark-tang", "mark-grape", "mark-aqua", "mark-rose")
kit:Need("art/%s.sprite", "slice-berry", "slice-sun", "slice-leaf", "slice-tang", "rim-tang", "rim-sun")
kit:Need("common/sounds/%s.wav", "pick-up", "place", "glass", "pop", "sigh", "star-1", "star-2", "star-3")
kit:Need("common/effects/%s.template", "sparkle", "confetti")
kit:Places { [1] = "beach", [4] = "cabin", [6] = "castle", [9] = "station" }

local Bar = {}
Bar.__index = Bar

--- How many glasses stand on each shelf, how large, and how far apart.
local function arrange(count)
    if count <= 3 then
        return { count }, 1.5, 225
    elseif count <= 8 then
        return { (count + 1) // 2, count // 2 }, 1, 168
    end
    return { (count + 1) // 2, count // 2 }, count <= 10 and 0.95 or 0.82, count <= 10 and 138 or 116
end

--- A glass as the rules know it, out of its row in levels.csv.
local function fill(row)
    local function juices(column) return row[column] == "" and {} or kit.words(row, column, Glass.JUICES) end
    return { holds = row.holds, only = juices("only")[1], opens = juices("opens")[1], units = juices("drink") }
end

function Bar.open(level)
    local self = setmetatable({ root = kit.root, level = level, waiting = {}, pouring = 0, served = 0 }, Bar)
    self.rules, self.glasses, self.guests = {}, {}, {}
    for i, row in ipairs(kit:Rows("levels", level)) do
        self.rules[i] = fill(row)
    end
    for i = 1, 3 do
        self.guests[i] = kit.place:FindChild("Guest" .. i)
        self.guests[i]:Get(Engine.Animation).Speed = 0.45 + 0.1 * i -- nobody breathes in step
    end

    local rows, size, step = arrange(#self.rules)
    local shelves = #rows == 1 and { -460 } or { -188, -562 }
    kit.place:FindChild("Screen/Shelf2").Active = #rows > 1
    for row, count in ipairs(rows) do
        kit.place:FindChild("Screen/Shelf" .. row).Transform.AnchorOffset = Vector2(0, shelves[row])
        for column = 1, count do
            local glass = self:AddGlass()
            glass:Stand((column - (count + 1) / 2) * step, shelves[row] + (glass.height / 2 - 4) * size, size)
        end
    end
    self:Teach()
end

function Bar:AddGlass()
    local number = #self.glasses + 1
    local rules = self.rules[number]
    local object = kit:Create(rules.holds == 4 and "glass" or "cup", self.root:FindChild("Screen/Glasses"))
    object.Name = "Glass" .. number
    local glass = Glass.new(object, rules, function(name) return kit:Asset(name .. ".sprite") end)
    object:Get(Engine.Button).Clicked:Add(function() self:Tap(glass) end)
    self.glasses[number] = glass
    return glass
end

--- In the first level, the hand shows which glass to tap.
function Bar:Teach()
    if self.level > 1 then
        return
    end
    local hand = self.root:FindChild("Screen/Hand")
    local way = hand:Get(Base.PointingHand).Way
    way:Clear()
    if not self.isOver then
        way:Add((self.chosen == self.glasses[2] and self.glasses[1] or self.glasses[2]).object.Transform)
        hand.Active = true
    end
end

function Bar:Tap(glass)
    if self.isOver then
        return
    end
    local chosen = self.chosen
    if not chosen then
        if Rules.canGive(self.rules, glass.rules) then
            self:Choose(glass)
            kit:Play("pick-up")
        else
            Base.Refusal.Show(glass.body)
        end
    elseif chosen == glass then
        self:Choose(nil)
        kit:Play("place")
    else
        self:Choose(nil)
        if Rules.amount(self.rules, chosen.rules, glass.rules) > 0 then
            self:Pour(chosen, glass)
        else
            Base.Refusal.Show(chosen.body)
            Base.Refusal.Show(glass.body)
        end
    end
    self:Teach()
end

--- Lifts a glass, or none, and shows where it may go.
function Bar:Choose(glass)
    local before = self.chosen
    self.chosen = glass
    self:ShowPlaces()
    if before then
        self:Settle(before)
    end
    if glass then
        self:Settle(glass)
    end
end

--- Lets those glow into which the chosen one may be poured. Who is away would leave his glow behind.
function Bar:ShowPlaces()
    for _, glass in ipairs(self.glasses) do
        glass:Glow(self.chosen ~= nil and not glass.isAway and Rules.amount(self.rules, self.chosen.rules, glass.rules) > 0)
    end
end

--- Moves a glass that isn't in use to where it belongs.
function Bar:Settle(glass)
    if not glass.isBusy then
        Tweens.Kill(glass.body) -- it may still be saying "no"
        Tweens.MoveAnchorTo(glass.place, Vector2(0, self.chosen == glass and HEIGHT or 0), RISE)
    end
end

--- What is poured counts at once; the picture follows as soon as both glasses are free.
function Bar:Pour(from, to)
    local juice = from.rules.units[#from.rules.units]
    local count = Rules.pour(self.rules, from.rules, to.rules)
    self.isOver = Rules.isWon(self.rules) or Rules.isStuck(self.rules)
    self.waiting[#self.waiting + 1] = { from = from, to = to, juice = juice, count = count, isLast = self.isOver }
    self:GoOn()
end

function Bar:GoOn()
    local taken, left = {}, {}
    for _, pour in ipairs(self.waiting) do
        if pour.from.isCorked or pour.to.isCorked or pour.from.isBusy or pour.to.isBusy or taken[pour.from] or taken[pour.to] then
            left[#left + 1] = pour
        else
            self:Start(pour)
        end
        taken[pour.from], taken[pour.to] = true, true
    end
    self.waiting = left
    if self.isOver and self.pouring == 0 then
        self:End()
    end
end

--- To which side a glass tips above another one, and how large it may be, so that all of it stays in the picture.
function Bar.findRoom(from, to)
    local length = (from.height + 14) * from.size
    local side = (from.x < to.x or (from.x == to.x and to.x > 0)) and 1 or -1
    if EDGE + side * to.x < length and to.x ~= 0 then
        side = to.x > 0 and 1 or -1 -- over the middle there is more room
    end
    return side, math.min(1, (EDGE + side * to.x) / length)
end

function Bar:Start(pour)
    local from, to, count = pour.from, pour.to, pour.count
    self.pouring = self.pouring + 1
    from.isBusy, to.isBusy, from.isAway = true, true, true
    self:ShowPlaces()
    for _, glass in ipairs { from, to } do
        Tweens.Kill(glass.body)
        glass.body:FindChild("Inside/Bubble").Active = false
    end
    to.place.AnchorOffset = Vector2(0, 0)
    from.object:MoveToFront()

    local side, size = Bar.findRoom(from, to)
    local lipX, lipY = to.x, to.y + (to.height / 2 + 44) * to.size
    local full, level = from.amount, to.amount
    local start, angle = from.place.AnchorOffset, side * from:AngleToPour(full)
    local goal = from:PlaceForLip(lipX, lipY, angle, size)
    Tweens.Number(0, 1, FLIGHT, function(part)
        from:Fill(full, angle * part)
        from:Resize(1 + (size - 1) * part)
        from.place.AnchorOffset = start + (goal - start) * part
    end):For(self.root):OnComplete(function()
        for i = 1, count do
            to.units[level + i] = pour.juice
        end
        local stream = kit:Create("stream", self.root:FindChild("Screen/Streams"))
        Glass.color(stream, pour.juice)
        stream.Transform.AnchorOffset = Vector2(lipX, lipY)
        local bubbles = self.root:FindChild("Bubbles"):Get(Engine.SoundSource)
        bubbles.Pitch = 0.8 + 0.15 * level
        bubbles:Play()
        Tweens.Number(0, count, count * (pour.isLast and LAST_UNIT or UNIT), function(gone)
            local tilt = side * from:AngleToPour(full - gone)
            from:Fill(full - gone, tilt)
            from.place.AnchorOffset = from:PlaceForLip(lipX, lipY, tilt, size)
            to:Fill(level + gone, 0)
            local surface = to.y + (10 - to.height / 2 + (level + gone) * 66) * to.size
            stream.Transform.SizeDelta = Vector2(34 * to.size, lipY - surface)
        end):Ease(Engine.Ease.Linear):For(self.root):OnComplete(function()
            stream:Destroy()
            bubbles:Stop()
            self:Return(pour, full - count)
        end)
    end)
end

--- The glass that has poured goes back; the other one is free already.
function Bar:Return(pour, amount)
    local from, to = pour.from, pour.to
    for i = #from.units, amount + 1, -1 do
        from.units[i] = nil
    end
    to.isBusy = false
    self:Settle(to)
    to:Sparkle()
    if to.rules.holds == 4 and to.amount == 4 and Rules.isDone(to.rules) then
        self:Serve(to)
    end
    local start, angle, size = from.place.AnchorOffset, from.angle, from.place.LocalScale.X
    Tweens.Number(1, 0, FLIGHT, function(part)
        from:Fill(amount, angle * part)
        from:Resize(1 + (size - 1) * part)
        from.place.AnchorOffset = start * part
    end):For(self.root):OnComplete(function()
        from.isBusy, from.isAway = false, false
        self:ShowPlaces()
        self.pouring = self.pouring - 1
        self:Settle(from)
        from:Sparkle()
        self:GoOn()
    end)
end

--- A glass of one colour: a guest is happy, and corks that wait for it fly off.
function Bar:Serve(glass)
    glass:Serve()
    self.served = self.served + 1
    kit:Play("glass")
    kit:Play("star-" .. math.min(3, self.served))
    kit:CreateAt("sparkle", glass.x / 100, glass.y / 100, 0)
    self:Cheer(self.guests[(self.served - 1) % 3 + 1])
    for _, other in ipairs(self.glasses) do
        if other.rules.opens == glass.units[1] then
            other:Uncork()
            kit:Play("pop")
        end
    end
end

function Bar:Cheer(guest)
    guest:Get(Engine.Animation):Play("win")
    kit:Later(CHEER, function()
        if not self.hasEnded then
            guest:Get(Engine.Animation):Play("idle")
        end
    end)
end

function Bar:End()
    local won = Rules.isWon(self.rules)
    self.hasEnded = true
    for i, guest in ipairs(self.guests) do
        guest:Get(Engine.Animation):Play(won and "win" or "lose")
        if won then
            kit:CreateAt("confetti", 2.2 * (i - 2), 2.5, 0)
        else
            Tweens.MoveLocalYTo(guest.Transform, 0.55, 0.5) -- chins on the bar
        end
    end
    if won then
        kit.game:Success()
    else
        kit:Play("sigh")
        self.root:FindChild("Screen/Stuck").Active = true
        for i, glass in ipairs(self.glasses) do -- none can go on
            if not Rules.isDone(glass.rules) then
                kit:Later(0.07 * i, function() Base.Refusal.Show(glass.body) end)
            end
        end
        kit:Later(READING, function() kit.game:Fail() end)
    end
end

return kit:Game(Bar.open)
