/** Adds to an Android manifest what it doesn't ask for yet. */
export function addAndroidPermissions(manifest, names) {
  const lines = names
    .map((name) => `android:name="android.permission.${name}"`)
    .filter((name) => !manifest.includes(name))
    .map((name) => `    <uses-permission ${name} />\n`);
  return manifest.replace('</manifest>', `${lines.join('')}</manifest>`);
}

/** Adds to an iPhone app's Info.plist the reasons that people read when they are asked. */
export function addIosPermissions(plist, reasons) {
  const lines = Object.entries(reasons)
    .filter(([key]) => !plist.includes(`<key>${key}</key>`))
    .map(([key, reason]) => `\t<key>${key}</key>\n\t<string>${reason}</string>\n`);
  const end = plist.lastIndexOf('</dict>');
  return plist.slice(0, end) + lines.join('') + plist.slice(end);
}
