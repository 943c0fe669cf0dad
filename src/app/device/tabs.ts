/**
 * What the tabs of one browser tell each other. There is no such channel on old phones, which have no tabs, and where the
 * browser lets the app keep nothing.
 */
export function openTabChannel(name: string): BroadcastChannel | undefined {
  try {
    return new BroadcastChannel(name);
  } catch {
    return undefined;
  }
}
