import { clientsClaim } from 'workbox-core';
import { addRoute, matchPrecache, precache } from 'workbox-precaching';
import { registerRoute } from 'workbox-routing';

/** The app's files; the build names them here. */
declare const FILES: { url: string; revision: string | null }[];

/** Milliseconds that the service has to answer with the newest page. */
const PATIENCE = 3000;

precache(FILES);
addRoute({ directoryIndex: '' });
// The page names the files of its build: where there's a line, the newest comes. Otherwise it's the one that was kept together with its files.
registerRoute(
  ({ request, url }) => request.mode === 'navigate' && url.pathname === '/',
  async ({ request }) => {
    const newest = fetch(request);
    const late = new Promise<undefined>((resolve) => setTimeout(resolve, PATIENCE));
    const answer = await Promise.race([newest, late]).catch(() => undefined);
    return answer && answer.status < 500 ? answer : ((await matchPrecache('index.html')) ?? newest);
  },
);
// Those who have the app open while it's installed need it most.
clientsClaim();
