import { createHash } from 'node:crypto';

/** Xcode's name for an object of a project: the same one each time that it is added. */
const idOf = (text) => createHash('sha256').update(text).digest('hex').slice(0, 24).toUpperCase();

/** Makes a file beside the app's Info.plist part of the app, as Xcode writes it down. */
export function addResource(project, name) {
  if (project.includes(name)) {
    return project;
  }
  const [file, part] = [`${idOf(name)} /* ${name} */`, `${idOf(`${name} in Resources`)} /* ${name} in Resources */`];
  return project
    .replace('/* End PBXBuildFile section */', `\t\t${part} = {isa = PBXBuildFile; fileRef = ${file}; };\n$&`)
    .replace(
      '/* End PBXFileReference section */',
      `\t\t${file} = {isa = PBXFileReference; lastKnownFileType = text.xml; path = ${name}; sourceTree = "<group>"; };\n$&`,
    )
    .replace(/^.* \/\* Info.plist \*\/,$/m, `$&\n\t\t\t\t${file},`)
    .replace(/^.* \/\* Assets.xcassets in Resources \*\/,$/m, `$&\n\t\t\t\t${part},`);
}

/** Lets the app do what the file of entitlements names, in every kind of build. */
export function addEntitlements(project, path) {
  return project.includes(path) ? project : project.replace(/^(\t+)CODE_SIGN_STYLE = .*$/gm, `$1CODE_SIGN_ENTITLEMENTS = ${path};\n$&`);
}
