-- Lua's integers have 64 bits, one of them for the sign. These functions take them as numbers without a sign.
local uint64 = {}
local ult, format = math.ult, string.format

function uint64.compare(a, b)
    if a == b then return 0 end
    return ult(a, b) and -1 or 1
end

function uint64.divide(a, b)
    if b < 0 then return ult(a, b) and 0 or 1 end
    if a >= 0 then return a // b end

    local quotient = ((a >> 1) // b) << 1
    return ult(a - quotient * b, b) and quotient or quotient + 1
end

function uint64.remainder(a, b) return a - uint64.divide(a, b) * b end

function uint64.tostring(value)
    if value >= 0 then return format("%d", value) end

    local tens = uint64.divide(value, 10)
    return format("%d%d", tens, value - tens * 10)
end

-- The number of a text of digits, or nil if it isn't one or too large.
function uint64.parse(text)
    if not text:find("^%d+$") then return nil end

    local value = 0
    for digit in text:gmatch("%d") do
        local more = value * 10 + (digit + 0 | 0)
        if uint64.divide(more, 10) ~= value then return nil end
        value = more
    end
    return value
end

return uint64
