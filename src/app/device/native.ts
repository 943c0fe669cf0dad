type Plugin = Record<string, (...args: unknown[]) => Promise<unknown>>;

/** A plugin of the phone shell, for what a web view lacks; in a browser there is none. */
export function native(name: string): Plugin | undefined {
  return (window as { Capacitor?: { Plugins?: Record<string, Plugin> } }).Capacitor?.Plugins?.[name];
}
