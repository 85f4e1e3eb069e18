-- Fills the developers' panel. A press tells its name below.
local Panel = {}

function Panel:New() return setmetatable({}, { __index = self }) end

function Panel:Awake(arguments) self.object = arguments[0] end

function Panel:Start()
    local panel = self.object:GetChild("DebugPanel"):Get(Client.War.Script.DebugAction)
    local heard = self.object:GetChild("Heard"):Get(Client.Engine.Text)
    local actions = {}
    for _, name in ipairs { "Win this level", "Lose this level", "Add 1000 coins", "Fill the hearts", "Unlock all games", "Slow motion",
        "Show colliders", "Reload the scripts", "Forget everything", "Play the next game", "Crash" } do
        actions[#actions + 1] = { name = name }
        panel:Register(name, function() heard.Content = name end)
    end
    panel:Show()
    panel:UpdateList(actions)
end

return Panel
