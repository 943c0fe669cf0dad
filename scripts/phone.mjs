/**
 * Writes the phone app's project, to be built with Android Studio or Xcode:
 *   node scripts/phone.mjs android https://service.example
 * The address is that of the REST service, which a phone can't take from the page's own. Needs Node.js 22 or later.
 */
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { buildApp } from './lib/build.mjs';
import { addAndroidPermissions, addIosPermissions } from './lib/phone-permissions.mjs';
import { bin, install, root, run } from './lib/run.mjs';

const [platform, service] = process.argv.slice(2);
if (!['android', 'ios'].includes(platform) || !URL.canParse(service) || parseInt(process.versions.node) < 22) {
  console.error('Usage, with Node.js 22 or later: node scripts/phone.mjs android|ios https://service.example');
  process.exit(1);
}

const read = (path) => readFileSync(join(root, path), 'utf8');
const step = async (command, args) => {
  if ((await run(command, args)).code) {
    process.exit(1);
  }
};

install();
// The shell's packages only matter here, so they are no dependencies of the app.
const { includePlugins } = JSON.parse(read('capacitor.config.json'));
const version = (name) => (name.endsWith('/speech-recognition') ? 7 : 8);
const packages = ['@capacitor/cli', '@capacitor/core', `@capacitor/${platform}`, ...includePlugins];
await step('npm', ['install', '--no-save', '--legacy-peer-deps', ...packages.map((name) => `${name}@${version(name)}`)]);
const { origin } = new URL(service);
// In a folder of its own: `npm start` serves an app that asks its own address.
if ((await buildApp(['--output-path=dist/phone', '--define', `API_ORIGIN='${origin}'`])).code) {
  process.exit(1);
}
// The way to the service is open by the time the app first asks it.
const page = 'dist/phone/browser/index.html';
writeFileSync(join(root, page), read(page).replace('<head>', `$&<link rel="preconnect" href="${origin}" crossorigin>`));
await step(bin('cap'), [existsSync(join(root, platform)) ? 'sync' : 'add', platform]);

const permissions = JSON.parse(read('phone.permissions.json'));
const [file, add] =
  platform === 'android'
    ? ['android/app/src/main/AndroidManifest.xml', addAndroidPermissions]
    : ['ios/App/App/Info.plist', addIosPermissions];
writeFileSync(join(root, file), add(read(file), permissions[platform]));
