/** The settings that were fixed when the package was built. */
export function buildSettings(): Record<string, unknown> {
  return JSON.parse(process.env.EXPO_PUBLIC_BUILD_SETTINGS || "{}");
}
