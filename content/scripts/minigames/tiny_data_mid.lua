-- The texts of the mini-game that is open, by number. Its file lang.csv has a column for each language:
--   id,en,zh
--   1,"Tap, then drag",点击后拖动

local Lang = {}
local rows = {}

local function split(line)
    local cells, start = {}, 1
    while start <= #line + 1 do
        local quoted, stop = line:match('^"(.-)"()%f[,\0]', start)
        if not quoted then
            quoted, stop = line:match("^([^,]*)()", start)
        end
        cells[#cells + 1] = quoted:gsub('""', '"')
        start = stop + 1
    end
    return cells
end

function Lang.ParserText(text)
    local languages
    rows = {}
    for line in text:gsub("^\u{FEFF}", ""):gmatch("[^\r\n]+") do
        local cells = split(line)
        if languages then
            local row = {}
            for i = 2, #languages do
                row[languages[i]] = cells[i]
            end
            rows[tonumber(cells[1])] = row
        else
            languages = cells
        end
    end
end

function Lang.GetLang(_, id)
    local row = rows[id] or {}
    local text = row[Client.War.Common.GameSchemeProxy.Lang.GetUseLang()]
    return text ~= "" and text or row.en or ""
end

Tiny_Data_Mid = { Lang = Lang }
