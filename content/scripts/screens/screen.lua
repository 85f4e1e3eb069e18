-- What all screens have in common. A screen is a template in content/ui, whose GameLuaBehaviour_3 names the screen's script:
--
--   local Shop = Screen.class()
--   function Shop:Show(...) end   -- what the screen was opened with; self.parts has what the template names
--   function Shop:Translate() end -- fills the texts, now and whenever the language changes
--   function Shop:Back() end      -- the back key; without it, the screen closes
--   function Shop:Rest() end      -- the player has gone to another window
local Language = require "language"
local Names = require "names"
local Screens = require "screens"
local Sounds = require "sounds"
local Pointers = Client.Engine.Pointers

local Screen = {}
Screen.__index = Screen

function Screen.class()
    local class = setmetatable({}, Screen)
    class.__index = class
    return class
end

function Screen:New() return setmetatable({}, self) end

function Screen:Awake(component)
    self.object = component.Object
    self.parts = Names.check(component.luaData, string.format("the \"data\" of the screen %s", self.object.Name))
end

function Screen:Show() end

function Screen:Translate() end

function Screen:Back() self:Close() end

function Screen:Rest() end

function Screen:Close() Screens.close(self) end

--- Calls a function when a button is pressed.
function Screen:OnTap(button, action, sound)
    self.parts[button].Clicked:Add(function()
        Sounds.play(sound or "press")
        action()
    end)
end

--- Gives the keys to a button: Return presses it.
function Screen:Select(button) Pointers.Select(self.parts[button].Object) end

--- Sets texts: { Title = "Settings" } gives the part "Title" that text of texts.csv.
function Screen:Fill(names)
    for part, text in pairs(names) do
        self.parts[part].Content = Language.text(text)
    end
end

return Screen
