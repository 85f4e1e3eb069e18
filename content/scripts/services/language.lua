-- The player's language, and the texts of the screens in it.
local Preferences, Device = Client.Engine.Preferences, Client.Engine.Device
local Tables = require "tables"

local Language = { all = { "en", "zh" } }

local kept = ""
for _, language in ipairs(Language.all) do
    if Preferences.GetText("Language") == language then kept = language end -- the file may say anything
end
if kept ~= "" then
    Device.LanguageTag = kept -- games that ask the device speak it, too
end

local current = kept ~= "" and kept or Device.LanguageTag:match("^zh") or "en"
Client.War.Common.GameSchemeProxy.OnGetUseLang = function() return current end

function Language.current() return current end

function Language.use(language)
    current, Device.LanguageTag = language, language
    Preferences.SetText("Language", language)
    Preferences.Save()
    Client.Vesk.MiniGameBase.Translations.Refresh()
end

--- A text of content/gamescp/texts.csv, with the values that it has places for.
function Language.text(name, ...) return string.format(Tables.get("texts")[name][current], ...) end

return Language
