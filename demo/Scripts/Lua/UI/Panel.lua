-- Panels that a script drives: templates of 2DAssets/UIImporter/Prefab with a LuaUIMGR and a LuaBehaviour.
local Panel = {}

-- Gives the script's table. The panel goes with `owner`.
function Panel.Open(owner, name)
  local system = Types.GameHelper.GetUISystem()
  local object = system:GetPrefabFromAb(name)
  object.Transform:SetParent(system.m_uiRoot, Types.Keep.LocalPose)
  owner:Keep(function()
    if not Types.ExtensionMethods.IsNull(object) then object:Destroy() end
  end)
  return object:GetComponent("LuaBehaviour").LuaInstance
end

-- All that is in a panel, or in a part that has a LuaUIMGR of its own, by keys such as "Label_Title".
function Panel.Index(object)
  local manager, parts = object:GetComponent("LuaUIMGR"), {}
  manager:Init()
  for _, entry in ipairs(manager.ListRef) do parts[entry.Key] = entry.Value end
  return parts
end

return Panel
