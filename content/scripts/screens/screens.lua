-- The screens that are open, one above the other.
local Assets = require "assets"
local Engine = Client.Engine

local Screens = {}
local FADE = 0.15
local FIRST_ORDER, ORDER_STEP = 1000, 10 -- above what the mini-games show

local open = {}

local function fade(screen, alpha) return Engine.Tweens.FadeTo(screen.object:Get(Engine.CanvasGroup), alpha, FADE):InRealTime() end

--- Shows content/ui/NAME.template above all others. Its script's Show gets the further values.
function Screens.open(name, ...)
    local path = "ui/" .. name .. ".template"
    local template = Assets.get(path) or Engine.Assets.Get(Engine.SceneObject, path) -- which tells that there is none
    local object = Engine.Scene.Create(template)
    object.Name = template.Name
    Engine.Scene.Keep(object)
    object:Get(Engine.Canvas).SortingOrder = FIRST_ORDER + ORDER_STEP * #open
    object:Get(Engine.CanvasGroup).Alpha = 0
    object:Get(Engine.Raycaster).TakesTouches = true

    local screen = object:Get(Client.GameLuaBehaviour_3).curLuaTable
    open[#open + 1] = screen
    screen.isOpen = true
    Engine.Pointers.Select(nil) -- keys and fingers are no longer for what lies below
    Engine.Input.CancelTouches()
    screen:Show(...)
    screen:Translate()
    fade(screen, 1)
    return screen
end

--- Closes a screen with all that is above it, and shows the one below.
function Screens.close(screen)
    if not screen.isOpen then
        return
    end
    repeat
        local top = table.remove(open)
        top.isOpen = false
        local group = top.object:Get(Engine.CanvasGroup)
        group.Interactable, group.BlocksRaycasts = false, false -- what shines through can already be pressed
        fade(top, 0):OnComplete(function() top.object:Destroy() end)
    until top == screen
    open[#open].object.Active = true
end

--- For a screen that covers all others: hides the first, and closes those between.
function Screens.clearBelow(screen)
    while open[2] ~= screen do
        table.remove(open, 2).object:Destroy()
    end
    open[1].object.Active = false
end

function Screens.translate()
    for _, screen in ipairs(open) do
        screen:Translate()
    end
end

function Screens.isOnTop(screen) return open[#open] == screen end

--- What the back key does.
function Screens.back()
    if #open > 0 then
        open[#open]:Back()
    end
end

--- The player has gone to another window.
function Screens.rest()
    if #open > 0 then
        open[#open]:Rest()
    end
end

return Screens
