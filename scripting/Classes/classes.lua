-- The tables and metatables through which scripts see C# classes and objects.
local root, find, close, patch, nextItem, equal = ...
local rawset, setmetatable, type, pairs = rawset, setmetatable, type, pairs

local client
local types = setmetatable({}, {__mode = "k"}) -- the tables that stand for classes, with the numbers of their types

local function newObjectMetatable(index, newIndex, length, operators, collected)
    local metatable = {__index = index, __newindex = newIndex, __len = length, __gc = collected}

    function metatable.__tostring(object) return object:ToString() end

    -- C# functions that are handed to a script, as callbacks are
    function metatable.__call(delegate, ...) return delegate:Invoke(...) end

    -- "for key, value in pairs(list)": lists count from 0, as their items do
    function metatable.__pairs(object) return nextItem, object:GetEnumerator(), nil end

    if not collected then metatable.__eq = equal end -- a struct
    for event, operator in pairs(operators) do metatable[event] = operator end
    return metatable
end

-- Nothing is ever stored in the table of a class itself, so that all writing arrives in __newindex.
local function newClass(path, id, isGeneric, construct, index, newIndex)
    local class = setmetatable({}, {
        __index = index,
        __tostring = function() return path end,

        __call = isGeneric and function(_, ...) return client[close(id, ...)] end or construct,

        __newindex = function(class, name, value)
            -- function Client.War.Base.Thing:Add(a, b) … end takes the place of the C# method, and nil brings that back
            if (value == nil or type(value) == "function") and patch(id, name, value) then return end
            newIndex(class, name, value)
        end,
    })
    types[class] = id
    return class
end

local function newNamespace(path)
    return setmetatable({}, {
        __tostring = function() return path end,
        __index = function(space, name)
            local full = path == "" and name or path .. "." .. name
            local id, isGeneric, construct, index, newIndex = find(full)
            if not id then return nil end

            local found = id == true and newNamespace(full) or newClass(full, id, isGeneric, construct, index, newIndex)
            rawset(space, name, found)
            return found
        end,
    })
end

client = newNamespace("")
_G[root] = client
return newObjectMetatable, newClass, types
