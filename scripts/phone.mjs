/**
 * Writes the phone app's projects, to be built with Android Studio and Xcode:
 *   node scripts/phone.mjs https://service.example [push application]
 * The address is that of the REST service, which a phone can't take from the page's own. With the identifier that the
 * push service (OneSignal) gave the app, notifications arrive while it is closed too. Needs Node.js 22 or later.
 * `PHONE_DIR` names another folder for the projects, `APP_DIR` an app that is built already.
 */
import { cpSync, existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { build } from './lib/build.mjs';
import { addAndroidPermissions, addIosPermissions } from './lib/phone-permissions.mjs';
import { addEntitlements, addResource } from './lib/phone-xcode.mjs';
import { install, root, run } from './lib/run.mjs';

const [service, push = ''] = process.argv.slice(2);
// A phone's web view asks no address without encryption.
const isAddress = URL.canParse(service) && new URL(service).protocol === 'https:';
if (!isAddress || !/^([\da-f-]{36})?$/i.test(push) || parseInt(process.versions.node) < 22) {
  console.error('Usage, with Node.js 22 or later: node scripts/phone.mjs https://service.example [push application, a UUID]');
  process.exit(1);
}

const { PHONE_DIR = join(root, 'dist/phone'), APP_DIR } = process.env;
const folder = resolve(PHONE_DIR);
const read = (path) => readFileSync(join(folder, path), 'utf8');
const edit = (path, change) => writeFileSync(join(folder, path), change(read(path)));

install();
if (!APP_DIR) {
  await build();
}
// What the native projects refer to lies beside them: the folder can be moved to the computer that builds them.
cpSync(join(root, 'phone'), folder, { recursive: true, preserveTimestamps: true });
install(folder);

rmSync(join(folder, 'www'), { recursive: true, force: true });
// The compressed files are for the service: a phone reads its own.
const isPlain = (path) => !/\.(br|gz)$/.test(path);
cpSync(APP_DIR ?? join(root, 'dist/app/browser'), join(folder, 'www'), { recursive: true, filter: isPlain });
const { origin } = new URL(service);
const settings = `<script>API_ORIGIN = '${origin}'; PUSH_APPLICATION = '${push}';</script>`;
// The way to the service is open by the time the app first asks it.
edit('www/index.html', (page) => page.replace('<head>', `$&${settings}<link rel="preconnect" href="${origin}" crossorigin>`));

const plugins = Object.keys(JSON.parse(read('package.json')).dependencies).filter((name) => push || !name.startsWith('@onesignal/'));
const config = JSON.parse(read('capacitor.config.json'));
config.android = { includePlugins: plugins };
// An iPhone's own keyboard takes dictation: the app offers none there.
config.ios = { includePlugins: plugins.filter((name) => !name.endsWith('/speech-recognition')) };
edit('capacitor.config.json', () => JSON.stringify(config));
for (const platform of ['android', 'ios']) {
  const command = existsSync(join(folder, platform)) ? 'sync' : 'add';
  const { code } = await run(process.execPath, ['node_modules/@capacitor/cli/bin/capacitor', command, platform], { cwd: folder });
  if (code) {
    process.exit(1);
  }
}

// Newer phones show the icon on this while the app starts.
const background = `<item name="windowSplashScreenBackground">${config.backgroundColor}</item>`;
edit('android/app/src/main/res/values/styles.xml', (styles) =>
  styles.includes(background) ? styles : styles.replace(/^( *)<item.*@drawable\/splash<\/item>/m, `$&\n$1${background}`),
);
const permissions = JSON.parse(read('permissions.json'));
edit('android/app/src/main/AndroidManifest.xml', (manifest) => addAndroidPermissions(manifest, permissions.android));
edit('ios/App/App/Info.plist', (plist) => addIosPermissions(plist, { ...permissions.ios, ...(push && permissions.iosPush) }));
for (const file of ['PrivacyInfo.xcprivacy', 'App.entitlements']) {
  cpSync(join(folder, file), join(folder, 'ios/App/App', file));
}
edit('ios/App/App.xcodeproj/project.pbxproj', (project) => {
  const whole = addResource(project, 'PrivacyInfo.xcprivacy');
  return push ? addEntitlements(whole, 'App/App.entitlements') : whole;
});

// Packages of the app are there only by now.
const { drawPictures } = await import('./lib/phone-pictures.mjs');
for (const pictures of ['android/app/src/main/res', 'ios/App/App/Assets.xcassets']) {
  await drawPictures(join(folder, pictures), join(root, 'src/assets/img/icon.svg'), config.backgroundColor);
}
