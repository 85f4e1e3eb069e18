-- What C# does with tables by way of their metatables. It calls these protected.
local pairs, type, select = pairs, type, select

local function get(t, k) return t[k] end

local function set(t, k, v) t[k] = v end

local function length(t) return #t end

-- All keys at once, so that C# may change the table while it goes through them.
local function keys(t)
    local all, count = {}, 0
    for k in pairs(t) do
        count = count + 1
        all[count] = k
    end
    return all
end

-- "a.b" is member "b" of member "a"; nothing if one of them is missing.
local function find(t, path)
    for name in path:gmatch("[^.]+") do
        local kind = type(t)
        if kind ~= "table" and kind ~= "userdata" then return nil end
        t = t[name]
    end
    return t
end

-- The C# interface that a table stands for has methods, which may be missing, and properties, which are its fields.
local function member(t, isProperty, name, ...)
    if isProperty then
        if select("#", ...) == 0 then return t[name] end
        t[name] = ...
        return
    end

    local method = t[name]
    if method then return method(t, ...) end
end

return get, set, length, keys, find, member
