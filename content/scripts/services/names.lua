-- Names that people write, and mistype.
local Names = {}

--- Which name of a table may have been meant: text to end a report with.
function Names.guess(wrong, named)
    local known = {}
    for name in pairs(named) do
        known[#known + 1] = type(name) == "string" and name or nil
    end
    return Client.Engine.Spelling.Guess(wrong, known)
end

--- Lets a table raise an error for a name that it doesn't have.
function Names.check(named, place)
    return setmetatable(named, { __index = function(_, name)
        if type(name) == "string" then
            error(string.format("%s has no \"%s\"%s", place, name, Names.guess(name, named)), 2)
        end
    end })
end

return Names
