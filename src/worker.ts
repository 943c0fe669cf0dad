import { clientsClaim } from 'workbox-core';
import { addRoute, precache, PrecacheFallbackPlugin } from 'workbox-precaching';
import { registerRoute } from 'workbox-routing';
import { NetworkFirst } from 'workbox-strategies';

/** The app's files; the build names them here. */
declare const FILES: { url: string; revision: string | null }[];

precache(FILES);
addRoute({ directoryIndex: '' });
// The page names the files of its build: where there's a line, the newest comes.
registerRoute(
  ({ request, url }) => request.mode === 'navigate' && url.pathname === '/',
  new NetworkFirst({
    cacheName: 'start',
    matchOptions: { ignoreSearch: true },
    networkTimeoutSeconds: 3,
    plugins: [new PrecacheFallbackPlugin({ fallbackURL: 'index.html' })],
  }),
);
// Those who have the app open while it's installed need it most.
clientsClaim();
