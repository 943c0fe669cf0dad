/** What the app's development server leaves to the service. */
const target = `http://127.0.0.1:${process.env.PORT ?? 8100}`;

export default {
  '^/(\\?serial=|(activate|actuators|api|demo|files|outbox|privacidade|push|reader|socket\\.io|ws)\\b)': { target, ws: true },
};
