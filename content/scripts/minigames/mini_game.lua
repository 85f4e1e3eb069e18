-- Opens mini-games, and hands them what they ask for.
--
--   local MiniGame = require "mini_game"
--   MiniGame.card("ropetangle", function(card)
--       local game = MiniGame.open(card, 3, function(won, result) ... end, function() ... end)
--       game:Pause()  game:Resume()  game:Reset()  game:Close()
--   end)

require "tiny_data_mid"

local AssetLoader = Client.War.Base.AssetLoader
local GameCard = Client.Vesk.MiniGameBase.GameCard
local GameRecords = Client.Vesk.MiniGameBase.GameRecords

local MiniGame = {}

--- The names of all games that there are.
function MiniGame.names()
    local names = {}
    for bundle in pairs(Client.War.Base.AssetBundleManager.AssetBundleManifestObject.Bundles) do
        names[#names + 1] = bundle:match("^casualgame/([^/]+)/game%.json$")
    end
    table.sort(names)
    return names
end

--- Tells what a game's game.json says: Title, Picture, Levels. If it can't be read, done gets nil.
function MiniGame.card(name, done)
    local path = GameCard.PathOf(name)
    AssetLoader.LoadAssetAsync(path, nil, function(text)
        local isRead, card = pcall(function() return text and GameCard.Read(text.Text, path) end)
        if not isRead then
            Client.Engine.Log.Error(path .. ": " .. tostring(card))
        end
        done(isRead and card or nil)
        AssetLoader.UnloadAssetBundle(path)
    end)
end

--- Some games hand over what they want to be kept, and get it when a level begins.
local function keepRecord(name, game)
    local key = name .. ".record"
    game.GetDataCallBack = function()
        GameRecords.Get(key, function(text) game.GetServerDataStr = text end)
    end
    game.SendDataCallBack = function(text) GameRecords.Set(key, text, nil) end
    game.GetDataCallBack()
end

--- Opens a level of a game whose card is there.
-- onFinish gets whether the level is won, and the game's own values; onClose comes when the game is gone.
function MiniGame.open(card, level, onFinish, onClose)
    local loaded = {}
    local game = card:FindEntry()

    local function load(path, done)
        loaded[#loaded + 1] = path
        AssetLoader.LoadAssetAsync(path, nil, function(asset) done(asset) end)
    end

    local function hear(message, values)
        if message == "Finish" then
            onFinish(card:IsWin(values), values)
        elseif message == "Close" then
            for _, path in ipairs(loaded) do
                AssetLoader.UnloadAssetBundle(path)
            end
            onClose()
        end
    end

    if game.SetupNetAPI then
        game:SetupNetAPI(GameRecords.Set, GameRecords.Get)
    end
    if game.GetServerDataStr then
        keepRecord(card.Entry, game)
    end
    game:Open(level, load, hear)
    return game
end

return MiniGame
