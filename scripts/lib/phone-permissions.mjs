/** Adds to an Android manifest what it doesn't ask for yet: permissions, and the other apps' actions that the app calls. */
export function addAndroidPermissions(manifest, names) {
  const lines = names
    .map((name) =>
      name.includes('.')
        ? `<queries><intent><action android:name="${name}" /></intent></queries>`
        : `<uses-permission android:name="android.permission.${name}" />`,
    )
    .filter((line) => !manifest.includes(line))
    .map((line) => `    ${line}\n`);
  // The sign-in stays on this phone. The condos' cameras know no encryption.
  return manifest
    .replace('allowBackup="true"', 'allowBackup="false" android:usesCleartextTraffic="true"')
    .replace('</manifest>', `${lines.join('')}</manifest>`);
}

/** Adds to an iPhone app's Info.plist the reasons that people read when they are asked, and the language in which they are. */
export function addIosPermissions(plist, reasons) {
  const write = (value) => {
    if (value === true) return '<true/>';
    if (typeof value !== 'object') return `<string>${value}</string>`;
    if (Array.isArray(value)) return `<array>${value.map(write).join('')}</array>`;
    return `<dict>${Object.entries(value)
      .map(([key, inner]) => `<key>${key}</key>${write(inner)}`)
      .join('')}</dict>`;
  };
  const lines = Object.entries(reasons)
    .filter(([key]) => !plist.includes(`<key>${key}</key>`))
    .map(([key, reason]) => `\t<key>${key}</key>\n\t${write(reason)}\n`);
  const end = plist.lastIndexOf('</dict>');
  // The phone's own menus and keys follow it as well.
  const region = /(<key>CFBundleDevelopmentRegion<\/key>\s*<string>)en(?=<)/;
  return (plist.slice(0, end) + lines.join('') + plist.slice(end)).replace(region, '$1pt-BR');
}
