/*
 * Turns speech into text through the shell's plugin or, without one, the browser's recognition
 * class, under its plain or prefixed name. `isSpeechAvailable` looks for the same two, so where it
 * yields false `listen` rejects.
 */
import { native } from './native';

interface Recognition extends EventTarget {
  lang: string;
  start(): void;
  onresult: (event: { results: ArrayLike<ArrayLike<{ transcript: string }>> }) => void;
  onerror: (event: { error: string }) => void;
  onend: () => void;
}

type RecognitionClass = new () => Recognition;

function recognition(): RecognitionClass | undefined {
  const { SpeechRecognition, webkitSpeechRecognition } = window as unknown as Record<string, RecognitionClass | undefined>;
  return SpeechRecognition ?? webkitSpeechRecognition;
}

export function isSpeechAvailable(): boolean {
  return !!native('SpeechRecognition') || !!recognition();
}

/** Yields what was said, in Portuguese, or nothing when nothing was understood. Phones show the prompt meanwhile. */
export async function listen(prompt: string): Promise<string | undefined> {
  const shell = native('SpeechRecognition');
  if (shell) {
    await shell['requestPermissions']();
    const { matches } = (await shell['start']({ language: 'pt-BR', prompt, popup: true })) as { matches?: string[] };
    return matches?.[0];
  }
  // The browser's way leaves `prompt` unused: the caller has to show it.
  return new Promise((resolve, reject) => {
    const Recognition = recognition();
    if (!Recognition) {
      reject(new Error('No speech recognition'));
      return;
    }
    const listener = new Recognition();
    listener.lang = 'pt-BR';
    listener.onresult = ({ results }) => resolve(results[0][0].transcript);
    listener.onerror = ({ error }) => reject(new Error(`Speech recognition: ${error}`));
    // The end also follows a result or an error, but the promise is settled by then. This counts
    // only when neither came, as after silence.
    listener.onend = () => resolve(undefined);
    listener.start();
  });
}
