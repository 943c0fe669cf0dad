/*
 * Takes three figures from one resident's phone: how soon a long chat opens, how many frames drop
 * while it scrolls back, and how long a message takes to reach 200 open sockets. The last is
 * measured by a function that runs inside the page, so it can't see this module's constants and
 * gets everything as one argument.
 */
import { figure, median, newPhone, PASSWORD, scrollFigure, signIn, tile, timeFrom } from './kit.mjs';
import { CONDO, GATE, MANAGER, RESIDENT } from './large-condo.mjs';

const ROOMS = 200;
const MESSAGES = 40;

/** Milliseconds from the tap on "send" until a message has reached each open room, all by one clock. */
function deliveries([url, condo, [manager, resident, ...gate], rooms, count]) {
  const call = async (who, path, body) => {
    const headers = { Authorization: `Basic ${btoa(who)}`, 'content-type': 'application/json' };
    const answer = await fetch(`${url}/api/v1/${path}`, { headers, method: body ? 'POST' : 'GET', body: body && JSON.stringify(body) });
    return answer.json();
  };
  const listen = (accessToken, onText) =>
    new Promise((resolve) => {
      const line = new WebSocket(`${url.replace('http', 'ws')}/socket.io/?EIO=3&transport=websocket`);
      line.onmessage = ({ data }) => {
        // Only frames that start with 4 carry a message. For others `packet` is false, and neither
        // branch below applies.
        const packet = data.startsWith('4') && JSON.parse(data.slice(1));
        if (packet.type === 0) {
          line.send(`4${JSON.stringify({ type: 2, nsp: '/', data: ['authentication', { accessToken }] })}`);
          resolve();
        } else if (packet.data?.[1].event === 'newMessage') {
          onText(packet.data[1].data.messageBody);
        }
      };
    });
  return (async () => {
    const tokens = await Promise.all(gate.map(async (who) => (await call(who, 'users/me')).token));
    const { _id } = await call(resident, 'users/me');
    const [unit] = await call(manager, `condos/${condo}/residences?users=${_id}`);
    const room = await call(resident, `condos/${condo}/chats/get-or-create/${condo}-${unit._id}-${_id}`);
    const sent = {};
    const times = [];
    let heard = () => undefined;
    for (let index = 0; index < rooms; index++) {
      // The sockets share the gatekeepers' tokens in turn: with two tokens, sockets 0, 2 and 4
      // would take the first.
      await listen(tokens[index % tokens.length], (text) => {
        times.push(performance.now() - sent[text]);
        // Each message adds one time for each socket, so with 200 rooms the 200th, 400th and so on
        // complete a message.
        if (times.length % rooms === 0) heard();
      });
    }
    for (let index = 0; index < count; index++) {
      // Has to stand before the call: the last arrival may come before the service's answer to the
      // sender.
      const everywhere = new Promise((resolve) => (heard = resolve));
      sent[index] = performance.now();
      await call(resident, `condos/${condo}/chats/${room._id}/new-message`, { messageBody: `${index}` });
      await everywhere;
    }
    return times;
  })();
}

export async function measure({ url }) {
  const phone = await newPhone(url);
  const { page } = phone;
  await signIn(page, RESIDENT);
  const open = () => tile(page, 'Mensagens à portaria').click();
  figure('Chat with 5,000 messages opens at its end', await timeFrom('click', page, open, 'chat-bubble', '5000: '), 'ms');
  // Runs from 15 to 285. Each round waits for more bubbles than it began with, so no tap comes
  // before the older messages are there.
  for (let shown = 15; shown < 300; shown += 15) {
    await page.getByRole('button', { name: 'Mensagens mais antigas' }).evaluate((button) => button.click());
    await page.waitForFunction((count) => document.querySelectorAll('chat-bubble').length > count, shown);
  }
  // Back to the end first, so that the gesture has the loaded messages above it to scroll through.
  await page.locator('gate-chat-room-page ion-content').evaluate((content) => content.scrollToBottom(0));
  await page.waitForTimeout(500);
  await scrollFigure('Frames dropped while it scrolls back, 300 loaded', phone, -15_000);

  // `deliveries` takes these apart by position: manager, resident, then all gatekeepers.
  const credentials = [MANAGER, RESIDENT, ...GATE].map((email) => `${email}:${PASSWORD}`);
  const times = await page.evaluate(deliveries, [url, CONDO, credentials, ROOMS, MESSAGES]);
  figure('A message stands on the other side, 200 rooms open', median(times), 'ms');
  await phone.close();
}
