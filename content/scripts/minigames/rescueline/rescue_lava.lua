-- Volcanoes that spit lava at the sleeper, and the hydrant whose water turns lava into steam.
local kit = require "rescue_kit"
local Engine, Base = Client.Engine, Client.Vesk.MiniGameBase
local Vector3 = Client.System.Numerics.Vector3
local Tweens = Engine.Tweens

local Lava = {}
Lava.__index = Lava

function Lava.new() return setmetatable({ volcanoes = {} }, Lava) end

--- @param row of levels.csv: vx and vy are how the lava leaves the mouth, and it flows for size seconds
function Lava:AddVolcano(row)
    local object = kit:CreateAt("volcano", row.x, row.y, 0)
    local mouth = object:FindChild("Mouth")
    mouth.Transform.LocalAngles = Vector3(0, 0, math.deg(math.atan(-row.vx, row.vy)))
    mouth:Get(Base.LiquidSpawner).DropSpeed = math.sqrt(row.vx ^ 2 + row.vy ^ 2)
    Tweens.ScaleTo(object.Transform, Vector3(1.03, 0.97, 1), 0.5):Loops(-1, Engine.Loop.BackAndForth)
    self.volcanoes[#self.volcanoes + 1] = { row = row, object = object, mouth = mouth }
end

function Lava:AddHydrant(row)
    self.hydrant = kit:CreateAt("hydrant", row.x, row.y, 0)
    self.nozzle = self.hydrant:FindChild("Nozzle")
end

--- From now on, the finger aims.
function Lava:Begin()
    if not self.hydrant then
        return
    end
    local flood = self.hydrant:Get(Client.FloodEvents)
    local spawner = self.nozzle:Add(Base.LiquidSpawner)
    spawner.Drop, spawner.DropsPerSecond = kit:Asset("water.template"), 45
    spawner.DropMet:Add(function(drop, other)
        flood:OnCollideLava(drop, other)
        if other.Tag == "Player" and (self.hissed or 0) < Engine.Time.Now then
            self.hissed = Engine.Time.Now + 0.15
            kit:Play("steam", 0.25)
        end
    end)
    self.nozzle:Add(Client.SpawnerAim)
end

function Lava:Update(time)
    for _, volcano in ipairs(self.volcanoes) do
        local row = volcano.row
        if not volcano.warns and time >= row.time - 0.8 then
            volcano.warns = true
            Tweens.ShakePosition(volcano.object.Transform, Vector3(0.08, 0.03, 0), 0.8)
        end
        volcano.mouth.Active = time >= row.time and time < row.time + row.size
    end
end

--- Whether it would burn him: lava that water has met is only stone.
function Lava.isHot(object) return object.Tag == "Player" and not object:Get(Base.LiquidParticle).HighDensity end

function Lava:Stop()
    for _, volcano in ipairs(self.volcanoes) do
        volcano.mouth.Active = false
    end
    if self.nozzle then
        self.nozzle:Get(Base.LiquidSpawner):StopSpawning()
        self.nozzle:Get(Client.SpawnerAim).Enabled = false
    end
    for _, drop in pairs(kit.root:FindAll(Base.LiquidParticle, Engine.In.Children)) do
        drop.Object:Destroy()
    end
end

return Lava
