-- C# classes and objects as scripts see them. Once a member has been used, finding it again is a look-up or two here, and
-- no C# code runs before the member itself.
local root, bind, names, find, close, patch, nextItem, equal = ...
local error, rawset, setmetatable, tostring, type, pairs = error, rawset, setmetatable, tostring, type, pairs

local client
local types = setmetatable({}, {__mode = "k"}) -- the tables that stand for classes, with the numbers of their types

-- What "bind" says of a member.
local METHOD, ACCESSOR, VALUE = 1, 2, 3

local operators = {
    __add = "op_Addition", __sub = "op_Subtraction", __mul = "op_Multiply", __div = "op_Division",
    __mod = "op_Modulus", __unm = "op_UnaryNegation", __lt = "op_LessThan", __le = "op_LessThanOrEqual",
}

local function newMetatable(id, getItem, setItem, length, collected)
    local methods, getters, setters, missing = {}, {}, {}, {}
    local known = getItem and names(id) -- keys of a dictionary aren't looked for among the members
    local metatable = {__gc = collected, __len = length}

    function metatable.__index(object, name)
        local found = methods[name]
        if found then return found end
        found = getters[name]
        if found then return found(object) end

        if type(name) == "string" and not missing[name] and (not known or known[name]) then
            local kind, member = bind(id, name, false, false)
            if kind == METHOD then
                methods[name] = member
                return member
            elseif kind == ACCESSOR then
                getters[name] = member
                return member(object)
            end
            missing[name] = true
        end
        if getItem then return getItem(object, name) end
    end

    function metatable.__newindex(object, name, value)
        local found = setters[name]
        if found then return found(object, value) end

        if type(name) == "string" and (not known or known[name]) then
            local kind, member = bind(id, name, true, false)
            if kind == ACCESSOR then
                setters[name] = member
                return member(object, value)
            end
        end
        if not setItem then error("there is nothing to write named " .. tostring(name), 2) end
        setItem(object, name, value)
    end

    function metatable.__tostring(object) return object:ToString() end

    -- "for key, value in pairs(list)": lists count from 0, as their items do
    function metatable.__pairs(object) return nextItem, object:GetEnumerator(), nil end

    if not collected then -- a struct
        metatable.__eq = equal
        for event, name in pairs(operators) do
            local kind, operator = bind(id, name, false, true)
            if kind then metatable[event] = operator end
        end
    end
    return metatable
end

local function newClass(path, id, construct)
    local members, getters, setters = {}, {}, {}

    -- Nothing is ever stored in the class itself, so that all writing arrives here.
    local class = setmetatable({}, {
        __call = construct or function(_, ...) return client[close(id, ...)] end,
        __tostring = function() return path end,

        __index = function(_, name)
            local found = members[name]
            if found ~= nil then return found end
            found = getters[name]
            if found then return found() end

            local kind, member = bind(id, name, false, true)
            if kind == ACCESSOR then
                getters[name] = member
                return member()
            elseif not kind then
                local nested, make = find(path .. "+" .. name)
                member = nested and newClass(path .. "+" .. name, nested, make)
            end
            members[name] = member
            return member
        end,

        __newindex = function(_, name, value)
            -- function Client.War.Base.Thing:Add(a, b) … end takes the place of the C# method, and nil brings that back
            if (value == nil or type(value) == "function") and patch(id, name, value) then return end

            local found = setters[name]
            if found then return found(value) end
            local kind, member = bind(id, name, true, true)
            if kind ~= ACCESSOR then error("there is nothing to write named " .. path .. "." .. tostring(name), 2) end
            setters[name] = member
            member(value)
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
            local id, construct = find(full)
            if not id then return nil end

            local found = id == true and newNamespace(full) or newClass(full, id, construct)
            rawset(space, name, found)
            return found
        end,
    })
end

client = newNamespace("")
_G[root] = client
return newMetatable, types
