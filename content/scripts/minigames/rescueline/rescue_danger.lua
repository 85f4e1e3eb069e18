-- Whatever may wake the sleeper. It waits outside the picture until its time has come; until then, a sign at the rim tells of it.
local kit = require "rescue_kit"
local Engine, Base = Client.Engine, Client.Vesk.MiniGameBase
local Numerics = Client.System.Numerics
local Vector2, Vector3 = Numerics.Vector2, Numerics.Vector3
local Tweens = Engine.Tweens

local Danger = {}
Danger.__index = Danger

-- What each is made of, how large its template is, and how heavy it is for its size.
local KINDS = {
    meteor = { template = "meteor", radius = 0.5, weight = function(size) return 8 * size * size end },
    ball = { template = "boulder", radius = 0.5, weight = function(size) return (size < 0.65 and 12 or 24) * size * size end },
    mite = { template = "mite", radius = 0.35, weight = function() return 0.5 end },
    drops = { template = "slime", radius = 0.12 },
}
local PULL = 180 -- how strongly mites want to get to him, with each second
local RIM = { x = 2.35, low = -2.2, high = 3.1 } -- where signs stand

--- @param others who has a sign already
function Danger.new(row, sleeper, others)
    local kind = KINDS[row.what]
    local self = setmetatable({ row = row, kind = kind, sleeper = sleeper, object = kit:CreateAt(kind.template, row.x, row.y, 0) }, Danger)
    self.object.Active = false
    if kind.weight then
        local size = row.size / kind.radius
        self.object.Transform.LocalScale = Vector3(size, size, 1)
    else
        self.object.Transform.LocalAngles = Vector3(0, 0, 180)
    end
    self:AddSign(others)
    return self
end

function Danger:AddSign(others)
    local row = self.row
    local x, y = math.max(-RIM.x, math.min(RIM.x, row.x)), math.max(RIM.low, math.min(RIM.high, row.y))
    for _, other in ipairs(others) do -- below those that stand there
        if math.abs(other.signX - x) < 0.6 and math.abs(other.signY - y) < 0.85 then
            y = other.signY - 0.9
        end
    end
    self.signX, self.signY = x, y
    local sign = kit:CreateAt("sign", x, y, 0)
    local who = sign:FindChild("Who"):Get(Engine.SpriteRenderer)
    local look = self.object:Find(Engine.SpriteRenderer)
    who.Sprite = look and look.Sprite or kit:Asset("drop.sprite")
    who.Transform.LocalScale = Vector3(0.62, 0.62, 1)
    if not look then
        who.Color = select(2, Engine.Color.TryParse("#4dbf5b"))
    end
    -- The arrow points to where it will come.
    local place = self.sleeper.Transform.Position + Vector3(0, 0.6, 0)
    local angle = row.what == "ball" and (row.vx > 0 and 0 or math.pi) or math.atan(place.Y - y, place.X - x)
    local arrow = sign:FindChild("Arrow").Transform
    arrow.LocalAngles = Vector3(0, 0, math.deg(angle) - 90)
    arrow.LocalPosition = Vector3(math.cos(angle) * 0.36, math.sin(angle) * 0.36, 0)
    arrow.LocalScale = Vector3(0.36, 0.36, 1)
    Tweens.MoveLocalTo(arrow, arrow.LocalPosition * 1.35, 0.4):Loops(-1, Engine.Loop.BackAndForth)
    Tweens.ShakeRotation(who.Transform, Vector3(0, 0, 14), 1):Loops(-1)
    self.sign = sign
end

--- The line is drawn: from now on, its sign is only seen in the last second before it comes, and beside the rocket.
--- @param others whose signs keep their places
function Danger:GetReady(rocket, others)
    self.sign.Active = false
    if self.signY < 0 or math.abs(self.signX - rocket) > 1 then
        return
    end
    local way = rocket > 0 and -1 or 1
    if self.row.y > RIM.high then
        self.signX, self.signY = rocket + way, RIM.high
    else
        self.signX, self.signY = -way * RIM.x, 0.4 -- it comes from the side, so its sign goes below the flame
    end
    local function isTaken()
        for _, other in ipairs(others) do
            if other ~= self and math.abs(other.signX - self.signX) < 0.6 and math.abs(other.signY - self.signY) < 0.85 then
                return true
            end
        end
    end
    while isTaken() do
        self.signX = self.signX + way * 0.2
    end
    self.sign.Transform.LocalPosition = Vector3(self.signX, self.signY, 0)
end

function Danger:Update(time)
    if not self.isOut then
        self.sign.Active = time >= self.row.time - 1
        if time >= self.row.time then
            self:Start()
        end
    elseif self.kind == KINDS.mite then
        local way = self.sleeper.Transform.Position + Vector3(0, 0.6, 0) - self.object.Transform.Position
        local length = math.max(way:Length(), 0.01)
        self.body:AddForce(Vector2(way.X, way.Y) * (PULL * Engine.Time.Step / length)) -- none in a pause, or it would add up
    end
end

--- Whether it comes as near to him as it can without waking him, for the first time.
function Danger:IsNear()
    if not self.body or self.wasNear then
        return false
    end
    local way = self.object.Transform.Position - self.sleeper.Transform.Position - Vector3(0, 0.62, 0)
    self.wasNear = math.abs(way.X) < 0.72 + self.row.size and math.abs(way.Y) < 0.92 + self.row.size
    return self.wasNear
end

function Danger:Start()
    local row = self.row
    self.isOut = true
    self.sign:Destroy()
    self.object.Active = true
    self.body = self.object:Find(Engine.Body2D)
    if not self.body then
        return
    end
    self.body.Mass = self.kind.weight(row.size)
    self.body.Simulated = true
    self.body.Velocity = Vector2(row.vx, row.vy)
    Base.CollisionTriggerListener.Get(self.object):RegisterCollisionEnter2D(function(contact) self:Hit(contact) end)
end

--- It bounces off the line.
function Danger:Hit(contact)
    if self.hasHit or contact.Other.Object.Name ~= "Line(Clone)" then
        return
    end
    self.hasHit = true
    local place = contact.Points[0].Position
    kit:CreateAt("hit", place.X, place.Y, 0)
    kit:Play("bounce")
end

function Danger:Vanish()
    if self.kind == KINDS.drops then
        self.object:Get(Base.LiquidSpawner):StopSpawning()
        for _, drop in pairs(kit.root:FindAll(Base.LiquidParticle, Engine.In.Children)) do
            drop.Object:Destroy()
        end
    end
    if self.isOut then
        local body = self.object:Find(Engine.Body2D)
        if body then
            body.Simulated = false
        end
        Tweens.ScaleTo(self.object.Transform, 0, 0.4):OnComplete(function() self.object.Active = false end)
    else
        self.sign:Destroy()
    end
end

--- Whoever flies stands still.
function Danger:Regret()
    if self.isOut and self.body and self.kind == KINDS.mite then
        self.body.Velocity = Vector2(0, 0)
    end
end

return Danger
