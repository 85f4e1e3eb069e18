-- The player's language, and the texts of the screens in it.
local Preferences = Client.Engine.Preferences
local Tables = require "tables"

local Language = { all = { "en", "zh" } }

local function find()
    local kept = Preferences.GetText("Language")
    return kept ~= "" and kept or Client.Engine.Device.LanguageTag:match("^zh") or "en"
end

local current = find()
Client.War.Common.GameSchemeProxy.OnGetUseLang = function() return current end

function Language.current() return current end

function Language.use(language)
    current = language
    Preferences.SetText("Language", language)
    Preferences.Save()
end

--- A text of content/gamescp/texts.csv, with the values that it has places for.
function Language.text(name, ...) return string.format(Tables.get("texts")[name][current], ...) end

return Language
