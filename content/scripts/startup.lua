-- Loads what the screens need, and fills the bar on the start-up picture meanwhile.
local Assets = require "assets"
local Battles = require "battles"
local Games = require "games"
local Sounds = require "sounds"
local Tables = require "tables"

local Startup = {}

local Scene, Engine = Client.Engine.Scene, Client.Engine
local SCRIPTS = 0.2 -- the part of the bar that the scripts' own loading has filled
local PARTS = "StartupCanvas/Tips/content/"

local function showProgress(part)
    if not Scene.Find("StartupCanvas") then return end -- a damaged package may lack it, and play all the same
    local track = Scene.Find(PARTS .. "progressBg"):Get(Engine.UiRect)
    local fill = Scene.Find(PARTS .. "progressBg/progressFill"):Get(Engine.UiRect)
    local whole = track.Size.X - 2 * fill.AnchorOffset.X
    local value = SCRIPTS + (1 - SCRIPTS) * part
    fill.Size = Client.System.Numerics.Vector2(whole * value, fill.Size.Y)
    Scene.Find(PARTS .. "percent"):Get(Engine.Text).Content = string.format("%d%%", math.floor(value * 100))
end

--- Every template in content/ui.
local function listScreens()
    local paths = {}
    for bundle in pairs(Client.War.Base.AssetBundleManager.AssetBundleManifestObject.Bundles) do
        paths[#paths + 1] = bundle:match("^ui/[^/]+%.template$")
    end
    return paths
end

--- Whatever is missing is told, and only a missing screen keeps the client from starting.
local function check(screens)
    for _, path in ipairs(screens) do
        if not Assets.get(path) then
            Client.War.Base.StartTrouble.TellFile(path)
            return false
        end
    end
    for _, game in ipairs(Games.all) do
        if not Assets.get(game.card.Picture) then
            local path = game.card.Picture
            Engine.Log.Error(string.format("casualgame/%s/game.json: there is no Sprite \"%s\"%s", game.name, path, Engine.Spelling.GuessPath(path)))
        end
    end
    return true
end

local function begin(done)
    Engine.Game.Hurry(0)
    Sounds.start()
    Scene.Create(Assets.get("ui/press.template"))
    done()
    local picture = Scene.Find("StartupCanvas")
    if picture then -- the lobby fades in above it; a game that is opened at once may halt game time
        Engine.Tweens.CallLater(0.5, function() picture:Destroy() end):For(picture):InRealTime()
    end
end

function Startup.run(done)
    local screens, left = listScreens(), 3
    local function arrive()
        left = left - 1
        if left == 0 and check(screens) then
            Engine.Tweens.CallLater(0, function() begin(done) end):InRealTime() -- or its errors would be told as faults of what has come last
        end
    end

    -- All at once, since each mostly waits for files.
    Tables.open(arrive)
    Assets.load(screens, function() end, arrive)
    Games.load(function(pictures)
        Games.battles = Battles.game
        table.insert(Games.all, 1, Battles.game)
        pictures[#pictures + 1] = Battles.game.card.Picture
        Assets.load(pictures, showProgress, arrive)
    end)
end

return Startup
