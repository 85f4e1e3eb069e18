-- Fills the list, and zooms the picture about the mouse.
local Nesting = {}
local UI, Engine = Client.War.UI, Client.Engine

function Nesting:New() return setmetatable({}, { __index = self }) end

function Nesting:Awake(arguments) self.object = arguments[0] end

function Nesting:Start()
    local rows = self.object:GetChild("Page/Content/List/Window/Rows"):Get(UI.ScrollTable)
    local players = {}
    for place = 1, 10000 do players[place] = { points = 20000 - place } end
    rows.onItemRender = function(item, place, player)
        item:Get("Label").Content = ("Place %d  –  %d points"):format(place, player.points)
        item:Get("Medal").Color = place <= 3 and Engine.Color.White or Engine.Color(1, 1, 1, 0.25)
    end
    rows.data = players
    rows:Refresh(0, -1)

    local window = self.object:GetChild("Page/Content/Zoom/Window")
    local picture, size = window:GetChild("Picture").Transform, 1
    window:Get(Client.Zoomer).onZoom = function(center, delta)
        local new = math.max(1, math.min(4, size * 1.15 ^ delta))
        picture.AnchorOffset = center + (picture.AnchorOffset - center) * (new / size)
        if new == 1 then picture.AnchorOffset = Client.System.Numerics.Vector2.Zero end
        size = new
        picture.LocalScale = Client.System.Numerics.Vector3(size, size, 1)
    end
end

return Nesting
