-- Where "require" looks: in what C# offers first, then in Lua's usual places.
local load, print, share, messages, uint64 = ...
local insert, error = table.insert, error

function _G.print(...)
    local texts = table.pack(...)
    for i = 1, texts.n do texts[i] = tostring(texts[i]) end
    print(table.concat(texts, "\t"))
end

package.preload.pb = messages
package.preload.uint64 = uint64
insert(package.searchers, 2, load)

-- Modules written in C need Lua's own functions.
for i = 3, #package.searchers do
    local search = package.searchers[i]
    package.searchers[i] = function(name)
        share()
        return search(name)
    end
end

insert(package.searchers, function(name)
    if name == "socket" or name == "socket.core" or name == "mime.core" then
        error("Scripts need the Lua socket library for \"" .. name .. "\", which is missing here: install the package lua-socket.", 0)
    end
end)
