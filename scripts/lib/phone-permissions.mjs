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
  // The sign-in stays on this phone.
  return manifest.replace('allowBackup="true"', 'allowBackup="false"').replace('</manifest>', `${lines.join('')}</manifest>`);
}

/** Adds to an iPhone app's Info.plist the reasons that people read when they are asked, and the language in which they are. */
export function addIosPermissions(plist, reasons) {
  const write = (value) => (Array.isArray(value) ? `<array>${value.map(write).join('')}</array>` : `<string>${value}</string>`);
  const lines = Object.entries(reasons)
    .filter(([key]) => !plist.includes(`<key>${key}</key>`))
    .map(([key, reason]) => `\t<key>${key}</key>\n\t${write(reason)}\n`);
  const end = plist.lastIndexOf('</dict>');
  // The phone's own menus and keys follow it as well.
  const region = /(<key>CFBundleDevelopmentRegion<\/key>\s*<string>)en(?=<)/;
  return (plist.slice(0, end) + lines.join('') + plist.slice(end)).replace(region, '$1pt-BR');
}
