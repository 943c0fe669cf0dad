/** Installs and builds what is missing, then runs the service with the app. */
import { pathToFileURL } from 'node:url';
import { join } from 'node:path';
import { build } from './lib/build.mjs';
import { install, root } from './lib/run.mjs';

install();
await build();
process.chdir(root);
await import(pathToFileURL(join(root, 'dist/service/main.js')).href);
