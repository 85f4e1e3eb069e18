-- How a glass looks: its juice, which stays level when it tips, and what belongs to it.
local Engine = Client.Engine
local Vector2, Vector3 = Client.System.Numerics.Vector2, Client.System.Numerics.Vector3
local Tweens = Engine.Tweens

-- Each juice with the colour of its surface, and the fruit on the rim when it is done.
local JUICES = {
    berry = { "#ea4260", "#ff96a3", "tang" },
    sun = { "#ffc72c", "#ffe27d", "berry" },
    leaf = { "#4dbf5b", "#a6e98b", "sun" },
    sea = { "#3b7cef", "#86bbff", "leaf" },
    tang = { "#ff8a3c", "#ffb889", "leaf" },
    grape = { "#8b64ee", "#bda4ff", "sun" },
    aqua = { "#30c8c6", "#9cefe9", "berry" },
    rose = { "#ff8db4", "#ffc6da", "tang" },
}
for name, juice in pairs(JUICES) do
    for i = 1, 2 do
        juice[i] = Client.Vesk.LiquidSort.GameHelp.HtmlStringToColor(juice[i])
        if juice[i].A == 0 then
            Engine.Log.Error("The juice " .. name .. " has no colour.")
        end
    end
end

local UNIT, WIDTH, FLOOR = 66, 92, 10 -- how high a unit stands, how wide it is, and the glass below it

local Glass = {}
Glass.__index = Glass

Glass.JUICES = JUICES

--- @param rules the glass as the rules know it
--- @param find gives a sprite by its name
function Glass.new(object, rules, find)
    local self = setmetatable({ object = object, body = object:FindChild("Body"), rules = rules, find = find }, Glass)
    self.place = self.body.Transform -- which moves; the object stays on its shelf
    self.height = rules.holds == 4 and 312 or 172
    self.level = self.body:FindChild("Inside/Level").Transform
    self.bands, self.surfaces, self.marks = {}, {}, {}
    for i = 1, rules.holds do
        self.bands[i] = self.body:FindChild("Inside/Level/Unit" .. i):Get(Engine.Image)
        self.surfaces[i] = self.body:FindChild("Inside/Level/Surface" .. i):Get(Engine.Image)
        self.marks[i] = self.body:FindChild("Inside/Mark" .. i):Get(Engine.Image)
    end
    if rules.only then
        self:Dress("Rim", "rim-" .. rules.only)
    end
    if rules.opens then
        self.isCorked = true
        self.body:FindChild("Cork").Active = true
        self.body:FindChild("Cork/Opener"):Get(Engine.Image).Sprite = find("mark-" .. rules.opens)
    end
    self.units = table.move(rules.units, 1, #rules.units, 1, {})
    self:Fill(#self.units, 0)
    return self
end

--- Colours juice that falls, and lets drops leap where it lands.
function Glass.color(stream, juice)
    local base, light = JUICES[juice][1], JUICES[juice][2]
    stream:Get(Engine.Image).Color = base
    stream:FindChild("Foam"):Get(Engine.Image).Color = light
    for i, x in ipairs { -30, 32, 12 } do
        local drop = stream:FindChild("Drop" .. i)
        drop:Get(Engine.Image).Color = base
        Tweens.MoveAnchorTo(drop.Transform, Vector2(x, 30 + 12 * i), 0.16 + 0.04 * i):Loops(-1, Engine.Loop.BackAndForth)
    end
end

--- A bubble rises through juice that rests, again and again.
function Glass:Sparkle()
    local bubble = self.body:FindChild("Inside/Bubble")
    local rect, floor = bubble.Transform, 24 - self.height / 2
    Tweens.Kill(rect)
    bubble.Active = self.amount > 0
    if bubble.Active then
        local way = self.amount * UNIT - 28
        rect.AnchorOffset = Vector2(34, floor) -- beside the marks
        Tweens.MoveAnchorTo(rect, Vector2(34, floor + way), 1 + way / 90 + self.x % 7 / 5):Ease(Engine.Ease.InQuad):Loops(-1)
    end
end

--- Puts it on its place.
function Glass:Stand(x, y, size)
    self.x, self.y, self.size = x, y, size
    self.object.Transform.AnchorOffset = Vector2(x, y)
    self.object.Transform.LocalScale = Vector3(size, size, 1)
    self:Sparkle()
end

function Glass:Dress(part, sprite)
    local dress = self.body:FindChild(part)
    dress.Active = true
    if sprite then
        dress:Get(Engine.Image).Sprite = self.find(sprite)
    end
    return dress.Transform
end

--- How far above its lowest point an amount of juice stands in a glass that tips.
function Glass:SurfaceOf(amount, angle)
    local height = self.height - 24
    local sine, cosine = math.sin(math.rad(angle)), math.cos(math.rad(angle))
    local low, high = WIDTH * sine, height * cosine
    if low > high then
        low, high = high, low
    end
    local area, all = amount * UNIT * WIDTH, height * WIDTH
    local widest = all / high
    local corner = widest * low / 2
    if area < corner then
        return math.sqrt(2 * area * low / widest)
    elseif area > all - corner then
        return low + high - math.sqrt(2 * math.max(0, all - area) * low / widest)
    end
    return low + (area - corner) / widest
end

--- How far it has to tip until an amount of juice reaches the lip.
function Glass:AngleToPour(amount)
    local height = self.height - 24
    local air = height - amount * UNIT
    local slope = amount * UNIT < height / 2 and height * height / (2 * WIDTH * UNIT * math.max(amount, 0.2)) or 2 * air / WIDTH
    return math.max(52, math.min(82, math.deg(math.atan(slope))))
end

--- Shows so much of its units, tipped by an angle, to the left if it is below 0.
function Glass:Fill(amount, angle)
    self.amount, self.angle = amount, angle
    self.place.LocalAngles, self.level.LocalAngles = Vector3(0, 0, -angle), Vector3(0, 0, angle)
    angle = math.abs(angle)
    local height = self.height - 24
    local sine, cosine = math.sin(math.rad(angle)), math.cos(math.rad(angle))
    local middle = -self.height / 2 + FLOOR + height / 2
    local bottom = middle * cosine - (WIDTH * sine + height * cosine) / 2
    local from = 0
    for i = 1, self.rules.holds do
        local band, surface, mark = self.bands[i], self.surfaces[i], self.marks[i]
        local juice = JUICES[self.units[i]]
        local isSeen = juice ~= nil and amount > i - 1
        band.Object.Active, mark.Object.Active = isSeen, isSeen and amount >= i and angle == 0
        surface.Object.Active = isSeen and (amount <= i or self.units[i + 1] ~= self.units[i])
        if isSeen then
            local to = self:SurfaceOf(math.min(i, amount), angle)
            band.Color, surface.Color = juice[1], juice[2]
            band.Transform.AnchorOffset = Vector2(0, bottom + (from + to) / 2)
            band.Transform.SizeDelta = Vector2(420, to - from + 1)
            surface.Transform.AnchorOffset = Vector2(0, bottom + to - 4)
            mark.Sprite = self.find("mark-" .. self.units[i])
            from = to
        end
    end
end

--- Where the body hangs when its lip is at a point, seen from the middle of the shelves.
--- @param size of the body, 1 as it stands on its shelf
function Glass:PlaceForLip(x, y, angle, size)
    local sine, cosine = math.sin(math.rad(angle)), math.cos(math.rad(angle))
    local right, up = angle < 0 and -46 or 46, self.height / 2 - 12
    return Vector2((x - self.x) / self.size - (right * cosine + up * sine) * size, (y - self.y) / self.size - (up * cosine - right * sine) * size)
end

function Glass:Resize(size) self.place.LocalScale = Vector3(size, size, 1) end

function Glass:Glow(isOn) self.object:FindChild("Glow").Active = isOn end

--- Straw and fruit: it can be served.
function Glass:Serve()
    local function pop(part, delay)
        part.LocalScale = Vector3(0, 0, 1)
        Tweens.ScaleTo(part, 1, 0.3):Ease(Engine.Ease.OutBack):Delay(delay)
    end
    pop(self:Dress("Straw"), 0)
    pop(self:Dress("Slice", "slice-" .. JUICES[self.units[1]][3]), 0.15)
end

function Glass:Uncork()
    self.isCorked = false
    local cork = self.body:FindChild("Cork").Transform
    Tweens.MoveAnchorTo(cork, Vector2(120, 520), 0.6)
    Tweens.SpinLocalTo(cork, Vector3(0, 0, -500), 0.6):OnComplete(function() cork.Object.Active = false end)
end

return Glass
