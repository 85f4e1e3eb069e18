-- How a call ends that doesn't end by itself: with an error in each line, since scripts may catch some of them.
-- Coroutines are run by C#, so that it knows which of them goes on and on.
local isEndless, resume = ...
local sethook, getinfo, error, type = debug.sethook, debug.getinfo, error, type
local create = coroutine.create
local here = getinfo(1, "S").source

local function stop()
    if not isEndless() then
        sethook()
    elseif getinfo(2, "S").source ~= here then -- this library has to finish what it does
        error("this call has taken too long, and is ended", 2)
    end
end

local function pass(done, ...)
    if done then return ... end
    local what = ...
    error(what, type(what) == "string" and 2 or 0)
end

function coroutine.wrap(body)
    local routine = create(body)
    return function(...) return pass(resume(routine, ...)) end
end

coroutine.resume = resume

return function() sethook(stop, "", 1) end
