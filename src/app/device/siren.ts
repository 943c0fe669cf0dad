import { vibrate } from './vibration';

const TURN = 700;
/** Milliseconds after which the siren stops. */
const LONGEST = 60_000;

/** Calls by a tone of two pitches and by vibration until it is stopped. Yields what stops it. */
export function soundSiren(): () => void {
  const audio = new AudioContext();
  const tone = new OscillatorNode(audio, { type: 'square' });
  for (let time = 0; time < LONGEST; time += TURN) {
    tone.frequency.setValueAtTime(time % (2 * TURN) ? 660 : 880, audio.currentTime + time / 1000);
  }
  tone.connect(new GainNode(audio, { gain: 0.3 })).connect(audio.destination);
  tone.start();
  const shake = () => vibrate([500, 200]);
  const shaking = setInterval(shake, TURN);
  shake();
  const stop = () => {
    // Later on it would end the vibration of the next call.
    clearTimeout(end);
    clearInterval(shaking);
    vibrate(0);
    if (audio.state !== 'closed') {
      void audio.close();
    }
  };
  const end = setTimeout(stop, LONGEST);
  return stop;
}
