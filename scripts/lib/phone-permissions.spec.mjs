/*
 * Runs both editors twice over a small sample: the first run must add the expected text and
 * lengthen the file, the second must change nothing.
 */
import { expect, it } from 'vitest';
import { addAndroidPermissions, addIosPermissions } from './phone-permissions.mjs';

it.each([
  [
    addAndroidPermissions,
    '<manifest>\n    <uses-permission android:name="android.permission.INTERNET" />\n</manifest>',
    ['INTERNET', 'CAMERA', 'android.media.action.IMAGE_CAPTURE'],
    '<action android:name="android.media.action.IMAGE_CAPTURE" />',
  ],
  [
    addIosPermissions,
    '<plist>\n<dict>\n\t<key>A</key>\n\t<dict>\n\t</dict>\n</dict>\n</plist>',
    { A: 'a', NSCamera: 'Para ler' },
    '<key>NSCamera</key>\n\t<string>Para ler</string>\n</dict>\n</plist>',
  ],
])('%o adds each permission once, however often it runs', (add, file, wanted, line) => {
  const edited = add(file, wanted);
  // A text that occurs once splits the file into two parts; a repeated one would give three.
  expect(edited.split(line)).toHaveLength(2);
  expect(edited.length).toBeGreaterThan(file.length);
  expect(add(edited, wanted)).toBe(edited);
});
