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

-- Lua trusts binary chunks, so damaged ones end the process. Only text can be loaded.
local loadText, loadFile = _G.load, loadfile

function _G.load(code, name, mode, ...) return loadText(code, name, "t", ...) end

function loadfile(file, mode, ...) return loadFile(file, "t", ...) end

function dofile(file)
    local run, trouble = loadFile(file, "t")
    if not run then error(trouble, 0) end
    return run()
end

package.searchers[3] = function(name)
    local file, tried = package.searchpath(name, package.path)
    if not file then return tried end

    local run, trouble = loadFile(file, "t")
    if not run then error("error loading module '" .. name .. "' from file '" .. file .. "':\n\t" .. trouble, 0) end
    return run, file
end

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
