-- Changes the state button with each click, and lets the switch go on every second time.
local Buttons = {}
local UI, Engine = Client.War.UI, Client.Engine

function Buttons:New() return setmetatable({}, { __index = self }) end

function Buttons:Awake(arguments) self.object = arguments[0] end

function Buttons:Start()
    local told = self.object:GetChild("Told"):Get(Engine.Text)
    local state, names = self.object:GetChild("StateButton"):Get(UI.StateButton), { [0] = "Blank", "Normal", "Selected" }
    state.onClick:Add(function()
        state:SetState((state.curState + 1) % 3)
        told.Content = names[state.curState]
    end)

    local switch, asked = self.object:GetChild("Wish/Switch"):Get(UI.PreHeatToggle), 0
    switch.onValueWillChanged:Add(function(wished)
        asked = asked + 1
        if not wished or asked % 2 == 0 then switch.isOn = wished end
        told.Content = switch.isOn == wished and "As you wish" or "Are you sure? Ask again"
    end)
end

return Buttons
