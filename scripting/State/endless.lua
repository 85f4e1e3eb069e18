-- How a call ends that doesn't end by itself: with an error in each line, since scripts may catch some of them.
local isEndless = ...
local sethook, getinfo, error = debug.sethook, debug.getinfo, error
local here = getinfo(1, "S").source

local function stop()
    if not isEndless() then
        sethook()
    elseif getinfo(2, "S").source ~= here then -- this library has to finish what it does
        error("this call has taken too long, and is ended", 2)
    end
end

return function() sethook(stop, "", 1) end
