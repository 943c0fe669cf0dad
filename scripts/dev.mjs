/** For daily work: the app is built anew and reloaded on each change, and the service beside it starts anew. */
import { spawn } from 'node:child_process';
import { buildService, SERVICE } from './lib/build.mjs';
import { bin, install, root } from './lib/run.mjs';

install();
await buildService();
const commands = [
  [bin('esbuild'), ...SERVICE, '--watch=forever'],
  [process.execPath, '--watch', 'dist/service/main.js'],
  [bin('ng'), 'serve'],
];
const running = commands.map(([command, ...args]) => spawn(command, args, { cwd: root, stdio: 'inherit' }));
const stop = () => running.forEach((one) => one.kill());
process.on('SIGINT', stop).on('SIGTERM', stop);
