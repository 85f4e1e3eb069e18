-- The first script. Whatever global functions of these names there are when it ends, the client calls them from then on:
-- Update(step), LateUpdate(), FixedUpdate(step), UpdateOnDemand(real seconds), ClickBackBtn(is a double tap).

print("The scripts run.")
