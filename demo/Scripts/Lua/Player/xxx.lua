-- What LuaTestRunner calls. It sets `count`.
function OnGetHitpoint(hits)
  count = count - hits
  print("Hit points left: " .. count)
end
