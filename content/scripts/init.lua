-- The first script. Whatever global functions of these names there are when it ends, the client calls them from then on:
-- Update(step), LateUpdate(), FixedUpdate(step), UpdateOnDemand(real seconds), ClickBackBtn(is a double tap).

local Scene, AssetLoader = Client.Engine.Scene, Client.War.Base.AssetLoader

-- The first screen takes the place of the start-up picture.
AssetLoader.LoadAssetAsync("welcome/welcome.template", nil, function(template)
    Scene.Create(template)
    Scene.Find("StartupCanvas"):Destroy()
end)
