-- Sticks twenty pictures into an album and turns its pages.
local Engine = Client.Engine
local Album = {}

function Album:New() return setmetatable({}, { __index = self }) end

function Album:Awake(arguments) self.object = arguments[0] end

function Album:Start()
    local stickers = self.object:GetChild("Stickers"):Get(Client.War.Script.ChildrenManager)
    local sticker = Engine.Assets.Get(Engine.SceneObject, "Scripted/sticker.template")
    for _, name in ipairs { "apple", "banana", "cherries", "grapes", "melon", "orange", "pear", "gift", "chest", "bomb", "barrel", "crate",
        "bulb", "bulb-lit", "coin", "gem-aqua", "ice", "stone", "canister", "chest-open" } do
        local new = Engine.Scene.Create(sticker)
        new:GetChild("Picture"):Get(Engine.Image).Sprite = Engine.Assets.Get(Engine.Sprite, "common/things/loot/" .. name .. ".sprite")
        stickers:Add(new)
    end

    local page, pages = 1, math.ceil(stickers.m_ChildrenList.Count / stickers.PageItemCount)
    local number = self.object:GetChild("Pages/Number"):Get(Engine.Text)
    local function turn(by)
        page = (page - 1 + by) % pages + 1
        stickers:ShowPage(page)
        number.Content = string.format("%d / %d", page, pages)
    end
    self.object:GetChild("Pages/Back"):Get(Engine.Button).Clicked:Add(function() turn(-1) end)
    self.object:GetChild("Pages/Next"):Get(Engine.Button).Clicked:Add(function() turn(1) end)
    turn(0)
end

return Album
