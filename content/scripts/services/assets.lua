-- Assets that are loaded once and kept.
local AssetLoader = Client.War.Base.AssetLoader

local Assets = {}
local loaded = {}

--- Loads all of them. onProgress gets the part that is there, from 0 to 1.
function Assets.load(paths, onProgress, done)
    local left = #paths
    for _, path in ipairs(paths) do
        AssetLoader.LoadAssetAsync(path, nil, function(asset)
            loaded[path] = asset
            left = left - 1
            onProgress(1 - left / #paths)
            if left == 0 then
                done()
            end
        end)
    end
end

--- An asset that is there, or nil.
function Assets.get(path) return loaded[path] end

return Assets
