-- How a C# function ends with a script error. It may not raise one itself, since no error may pass through C# code. It
-- leaves the message here, and C# sets Lua's own hook function for the next return. Lua calls that right after the C#
-- function has returned, and the hook calls "raise": now only C code lies between the error and whoever catches it.
local report, finish = ...
local sethook, gethook, getinfo, traceback = debug.sethook, debug.gethook, debug.getinfo, debug.traceback
local error, pcall, rawget, rawset, type, tostring, create = error, pcall, rawget, rawset, type, tostring, coroutine.create

local here = getinfo(1, "S").source
local message, failed -- the error on its way, and the function that ends with it
local hook, mask, count -- what the script had set itself

local function raise()
    local what, where = message, failed
    message, failed = nil, nil
    if hook then sethook(hook, mask, count) else sethook() end

    if getinfo(2, "f").func ~= where then
        report(what)
        return
    end

    -- The message tells the script's line, not one of this library.
    local level, caller = 3, getinfo(3, "S")
    while caller and caller.source == here do
        level = level + 1
        caller = getinfo(level, "S")
    end
    error(what, level)
end

local function prepare(what, where)
    hook, mask, count = gethook()
    if type(hook) ~= "function" then hook = nil end
    message, failed = what, where
    sethook(raise, "")
end

-- In Lua 5.3 an error in a finaliser leaves whatever call made the collector run, and that may be one from C#. Nor are there
-- hooks to end it with, but in a coroutine there are.
local set, setany, guarded = setmetatable, debug.setmetatable, setmetatable({}, {__mode = "k"})

local function guard(metatable)
    local finalise = rawget(metatable, "__gc")
    if type(finalise) ~= "function" or guarded[finalise] then return end

    local function safe(value)
        local done, what = finish(create(finalise), value)
        if not done then report(tostring(what)) end
    end
    guarded[safe] = true
    rawset(metatable, "__gc", safe)
end

function setmetatable(value, metatable)
    if type(metatable) == "table" and rawget(metatable, "__gc") then guard(metatable) end
    return set(value, metatable)
end

function debug.setmetatable(value, metatable)
    if type(metatable) == "table" then guard(metatable) end
    return setany(value, metatable)
end

local function trace(what)
    if type(what) ~= "string" then
        local done, text = pcall(tostring, what)
        what = done and text or "an error that has no text"
    end
    return traceback(what, 2)
end

sethook(function() end, "", 1 << 30) -- for a moment, so that C# can read the address of Lua's hook function
return prepare, trace
