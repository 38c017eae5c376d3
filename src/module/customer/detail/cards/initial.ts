const GRADIENTS = [
  ["#5B8DEF", "#3D6FD6"],
  ["#34B98C", "#1F9E72"],
  ["#E0884F", "#CF6F38"],
  ["#8A6BE0", "#6F4FD0"],
  ["#E0A23C", "#C9882A"],
  ["#54A0C9", "#3A86B0"],
] as const;

/** What stands for a contact without a picture; the same name always has the same colours. */
export function initialOf(name = "") {
  const [letter = "?"] = name.trim();
  const colors = GRADIENTS[name.charCodeAt(0) % GRADIENTS.length] ?? GRADIENTS[0];
  return { letter, colors };
}
