-- The settings, and while a game is played also what to do with it.
local Language = require "language"
local Screen = require "screen"
local Screens = require "screens"
local Server = require "server"
local Sounds = require "sounds"

local Menu = Screen.class()
local HEIGHT, WITHOUT_BUTTONS = 592, 570
local NAMES = { en = 0, zh = 1 } -- the places in the list of languages

--- @param playing the screen of the game, if one is played
function Menu:Show(playing)
    self.playing = playing
    Sounds.hold(playing ~= nil)
    for _, switch in ipairs { "Music", "Sound" } do
        self.parts[switch]:SetSilently(Sounds.isOn(switch))
        self.parts[switch].Changed:Add(function(on)
            Sounds.switch(switch, on)
            Sounds.play("tab")
        end)
    end
    self.parts.Language:SetSilently(NAMES[Language.current()])
    self.parts.Language.Changed:Add(function(place)
        Language.use(Language.all[place + 1])
        Screens.translate()
    end)

    self.parts.ServerRow.Active = playing == nil
    self.parts.Server.Changed:Add(function(on)
        Sounds.play("tab")
        Server.switch(on)
    end)
    self.hearServer = function() self:ShowServer() end
    Server.changed = self.hearServer

    self.parts.Buttons.Active = playing ~= nil
    self.parts.Dialog.SizeDelta = Client.System.Numerics.Vector2(self.parts.Dialog.SizeDelta.X, playing and HEIGHT or WITHOUT_BUTTONS)
    self:OnTap("Close", function() self:Back() end, "close")
    self:OnTap("GoOn", function() self:Back() end)
    self:OnTap("Again", function() self:Choose(playing.PlayAgain) end)
    self:OnTap("Home", function() self:Choose(playing.Leave) end)
    self:Select(playing and "GoOn" or "Close")
end

function Menu:Translate()
    self:Fill { Title = self.playing and "Pause" or "Settings", MusicLabel = "Music", SoundLabel = "Sound", LanguageLabel = "Language", GoOnLabel = "GoOn" }
    self:ShowServer()
end

function Menu:ShowServer()
    self.parts.Server:SetSilently(Server.isOn())
    self.parts.ServerLabel.Content = Server.text()
end

function Menu:OnDestroy()
    if Server.changed == self.hearServer then -- or the next menu is open already
        Server.changed = nil
    end
end

function Menu:Back() self:Choose(function() end) end

function Menu:Choose(action)
    self:Close()
    if self.playing then
        Sounds.hold(false)
        self.playing:GoOn()
        action(self.playing)
    end
end

return Menu
