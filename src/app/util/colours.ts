/** For the parts of a chart that have no colour of their own. */
export const OTHERS = '#DADFE0';

/** As light as a colour may be for small texts on white, by its share of white's light. */
const LIGHTEST = 0.18;
/** How much of the light each of red, green and blue gives. */
const WEIGHTS = [0.2126, 0.7152, 0.0722];

const lightOf = (channels: readonly number[]): number =>
  channels.reduce((sum, channel, index) => sum + WEIGHTS[index] * (channel / 255) ** 2.2, 0);

/** A colour such as "#FFEB3B", darkened as far as texts on white need it. */
export function readable(colour: string): string {
  let channels = [1, 3, 5].map((at) => Number.parseInt(colour.slice(at, at + 2), 16));
  while (lightOf(channels) > LIGHTEST) {
    channels = channels.map((channel) => Math.floor(channel * 0.95));
  }
  return `#${channels.map((channel) => channel.toString(16).padStart(2, '0')).join('')}`;
}
