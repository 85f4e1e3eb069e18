-- Leads from button to button.
local Tutorial = {}
local UI, Engine = Client.War.UI, Client.Engine
local steps = { "Shop", "Mail", "Team", "Star" }

function Tutorial:New() return setmetatable({}, { __index = self }) end

function Tutorial:Awake(arguments) self.object = arguments[0] end

function Tutorial:Start()
    local told, words = self.object:GetChild("Told"):Get(Engine.Text), self.object:GetChild("Words"):Get(Engine.Text)
    local cover, spot = self.object:GetChild("Cover"), self.object:GetChild("Spot")
    local arrow, step = cover:GetChild("Arrow").Transform, 0

    local function go()
        step = step + 1
        local name = steps[step]
        cover.Active, spot.Active = name ~= nil and name ~= "Star", name == "Star"
        words.Content = name and "Press what is lit" or "Now all is yours"
        if cover.Active then arrow.AnchorOffset = self.object:GetChild(name).Transform.AnchorOffset end
    end

    for _, name in ipairs(steps) do
        self.object:GetChild(name):Get(Engine.Button).Clicked:Add(function()
            told.Content = name .. " was pressed"
            if name == steps[step] then go() end
        end)
    end
    go()
end

return Tutorial
