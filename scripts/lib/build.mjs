import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { join, relative, sep } from 'node:path';
import { brotliCompressSync, gzipSync } from 'node:zlib';
import { bin, root, run } from './run.mjs';

const SOURCES = [
  'scripts/lib/build.mjs',
  'src',
  'service',
  'phone/capacitor.config.json',
  'angular.json',
  'package-lock.json',
  'tsconfig.json',
  'tsconfig.app.json',
];

function* filesOf(path) {
  if (!statSync(path).isDirectory()) {
    yield path;
    return;
  }
  for (const name of readdirSync(path).sort()) {
    yield* filesOf(join(path, name));
  }
}

function fingerprint() {
  const hash = createHash('sha256');
  for (const source of SOURCES) {
    for (const file of filesOf(join(root, source))) {
      hash.update(file.slice(root.length)).update(readFileSync(file));
    }
  }
  return hash.digest('hex');
}

/** Minifies finished files once more: new short names make them up to a twentieth smaller. */
async function shrink(folder) {
  // The packages may only just have been installed.
  const { minify } = await import('oxc-minify');
  const files = [...filesOf(folder)].filter((file) => file.endsWith('.js'));
  await Promise.all(
    files.map(async (file) => {
      const { code, errors } = await minify(file, readFileSync(file, 'utf8'), { module: true });
      if (errors.length) {
        throw new Error(`${file}: ${errors[0].message}`);
      }
      writeFileSync(file, code);
    }),
  );
}

/** Keeps the app's files in the browser. */
async function addWorker(folder) {
  const { build } = await import('esbuild');
  const isWanted = (file) => /\.(js|css|woff2|html)$/.test(file) && !file.endsWith('worker.js');
  const files = [...filesOf(folder)].filter(isWanted).map((file) => ({
    url: relative(folder, file).split(sep).join('/'),
    // Its name tells already what stands in it.
    revision: /(main|chunk|styles)-[\w-]{8}\.(js|css)$/.test(file)
      ? null
      : createHash('sha256').update(readFileSync(file)).digest('hex').slice(0, 8),
  }));
  await build({
    entryPoints: [join(root, 'src/worker.ts')],
    outfile: join(folder, 'worker.js'),
    bundle: true,
    minify: true,
    define: { FILES: JSON.stringify(files), 'process.env.NODE_ENV': '"production"' },
  });
}

/** The app's files with their compressed neighbours, which the service hands out to browsers that take them. */
function compress(folder) {
  for (const file of filesOf(folder)) {
    const isIcon = file.includes('/svg/');
    if (/\.(js|css|html|json|svg)$/.test(file) && !isIcon) {
      const content = readFileSync(file);
      if (content.length > 1024) {
        writeFileSync(`${file}.br`, brotliCompressSync(content));
        writeFileSync(`${file}.gz`, gzipSync(content, { level: 9 }));
      }
    }
  }
}

/** How `esbuild` makes the service. */
export const SERVICE = [
  'service/main.ts',
  '--bundle',
  '--platform=node',
  '--format=esm',
  '--packages=external',
  '--sourcemap',
  '--log-level=warning',
  '--outfile=dist/service/main.js',
];
export const buildService = () => run(bin('esbuild'), SERVICE);

/** Merges small files that are always needed together: on a phone line, another request costs more than its few bytes. */
export const buildApp = (args, options) => run(bin('ng'), ['build', ...args], { ...options, env: { NG_BUILD_OPTIMIZE_CHUNKS: '1' } });

/**
 * Builds app and service, each kind only when a source changed since its last build.
 * `checked` is the app as the browser tests run it: it reports what changed without a redraw.
 */
export async function build({ checked = false, quiet = true } = {}) {
  const configuration = checked ? 'checked' : 'production';
  const folder = join(root, checked ? 'dist/checked' : 'dist/app');
  const stamp = join(root, `.cache/built-${configuration}`);
  const wanted = fingerprint();
  if (existsSync(folder) && existsSync(join(root, 'dist/service/main.js')) && existsSync(stamp) && readFileSync(stamp, 'utf8') === wanted) {
    return;
  }
  console.log(checked ? 'Building the app for its browser tests...' : 'Preparando o aplicativo...');
  rmSync(stamp, { force: true });
  const [service, app] = await Promise.all([buildService(), buildApp(['--configuration', configuration], { quiet })]);
  if (service.code || app.code) {
    console.error(quiet ? app.output : '', 'The build failed.');
    process.exit(1);
  }
  const files = join(folder, 'browser');
  if (!checked) {
    await shrink(files);
  }
  await addWorker(files);
  if (!checked) {
    compress(files);
  }
  mkdirSync(join(root, '.cache'), { recursive: true });
  writeFileSync(stamp, wanted);
}
