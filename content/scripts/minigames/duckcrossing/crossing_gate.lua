-- A gate before a road. Tapped, it opens for the one who waits; if he has waited too long, he opens it himself.
local kit = require "crossing_kit"
local Engine, Base = Client.Engine, Client.Vesk.MiniGameBase
local Vector3 = Client.System.Numerics.Vector3
local Tweens = Engine.Tweens

local Gate = {}

Gate._DefineList = {
    { name = "opens", type = Client.System.Single }, -- for so many seconds
    { name = "warns", type = Client.System.Single }, -- so many seconds before patience ends
    { name = "color", type = Engine.Color }, -- of the ring that closes then
}

function Gate:Start()
    self.road = self.node:GetLuaCompInParent("crossing_road")
    self.waited = 0
end

--- Somebody is on his way here. There is room for one.
function Gate:Expect(duckling) self.guest = duckling end

function Gate:IsHolding() return self.guest ~= nil and self.guest:IsHeld() and not self.isOpen end

--- Whether he who is let go finds room at the next gate.
function Gate:HasRoomBeyond()
    local after = crossing:GateAfter(self)
    return not after or (not after.guest and not after.isOpen)
end

function Gate:OnMouseDown()
    if crossing.isOver or self.isOpen then
        return
    end
    if self:IsHolding() and self:HasRoomBeyond() then
        self:Open()
    else
        Base.Refusal.Show(self.Post)
    end
end

function Gate:Open()
    local guest = self.guest
    self.guest, self.isOpen, self.waited = nil, true, 0
    self.Door.Active = false -- which lets him go
    guest:Cross(crossing:GateAfter(self))
    self.road.walker = guest
    kit:Play("open")
    Tweens.TurnLocalTo(self.Bar.Transform, Vector3(0, 0, 70), 0.12)
    kit:Later(self.opens, function() self:Close() end)
end

function Gate:Close()
    self.Door.Active, self.isOpen = true, false
    Tweens.TurnLocalTo(self.Bar.Transform, Vector3(0, 0, 0), 0.2)
    if self.road.number == 1 then
        crossing:CallNext()
    end
end

--- Patience runs while somebody could go, but may not.
function Gate:Update()
    if crossing.isOver or not self:IsHolding() or not self:HasRoomBeyond() then
        self.waited = 0
        return
    end
    self.waited = self.waited + Engine.Time.Step
    local left = crossing.patience - self.waited
    self.guest:Wait(left < self.warns)
    if left <= 0 then
        self:Open()
    end
end

--- A ring round him closes in the last seconds. It is drawn nearer to the camera than he is, so that nobody hides it.
function Gate:OnDrawVectorMainCam(camera)
    local part = 1 - (crossing.patience - self.waited) / self.warns
    if part > 0 then
        local place, eye = self.Door.Transform.Position + Vector3(0, 0.4, 0), camera.Transform.Position
        camera:DrawArc(place + (eye - place) * 0.15, 0.62, 0.15, Engine.Color.White)
        camera:DrawArc(place + (eye - place) * 0.16, 0.62, 0.09, self.color, 0, 360 * part)
    end
end

return Gate
