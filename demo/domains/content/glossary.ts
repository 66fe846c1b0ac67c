/*
 * Serves the glossary in three ways: as records with an audio address, as a sound file and as an
 * RSS feed. The address that the records give is the path of the `recording` endpoint, which
 * builds its file anew for each request.
 */
import { endpoint } from '@demo/engine/endpoint';
import { resource } from '@demo/engine/resource';
import { escapeHtml } from '@lib/markup/escape-html';

const RECORDING = '/recordings/term.wav';

const RATE = 8000;
const SECONDS = 1.5;

export const glossaryTerms = resource('glossary-terms', {
  required: ['term'],
  computed: { 'audio-url': (term) => (term.get('_is-read-aloud') === true ? RECORDING : null) },
});

/** Every recording is the same soft tone, because the demo uses no outside service for a voice. */
export const recording = endpoint(
  'GET',
  RECORDING,
  () => new Response(waveFile(), { headers: { 'content-type': 'audio/wav' } }),
  { isPublic: true },
);

/** The feed to which a podcast app can subscribe. */
export const glossaryFeed = endpoint(
  'GET',
  '/glossary-terms.rss',
  ({ db, url }) => {
    // Terms and definitions are escaped, because a bare `&` or `<` would break the XML.
    const items = db
      .all('glossary-terms')
      .filter((term) => term.text('definition'))
      .map(
        (term) =>
          `<item><title>${escapeHtml(term.text('term'))}</title><description>${escapeHtml(term.text('definition'))}</description></item>`,
      );

    return new Response(
      `<rss version="2.0"><channel><title>Glossary</title><link>${url.origin}</link>${items.join('')}</channel></rss>`,
      { headers: { 'content-type': 'application/rss+xml' } },
    );
  },
  { isPublic: true },
);

function waveFile(): ArrayBuffer {
  // One byte per sample: 8000 × 1.5 gives 12000 bytes of sound after the 44 bytes of header.
  const count = RATE * SECONDS;
  const file = new DataView(new ArrayBuffer(44 + count));
  const text = (at: number, letters: string) =>
    Array.from(letters, (letter, index) => file.setUint8(at + index, letter.charCodeAt(0)));

  text(0, 'RIFF');
  // The RIFF size leaves out the first 8 bytes of the file: 12044 - 8 = 12036. Numbers are
  // little-endian, hence `true`.
  file.setUint32(4, 36 + count, true);
  text(8, 'WAVEfmt ');
  file.setUint32(16, 16, true);
  file.setUint16(20, 1, true);
  file.setUint16(22, 1, true);
  file.setUint32(24, RATE, true);
  file.setUint32(28, RATE, true);
  file.setUint16(32, 1, true);
  file.setUint16(34, 8, true);
  text(36, 'data');
  file.setUint32(40, count, true);

  for (let at = 0; at < count; at++) {
    // Rises from 0 to 40 and falls back, so the tone starts and ends without a click.
    const loudness = 40 * Math.sin((Math.PI * at) / count);
    // Samples of 8 bits are unsigned, with silence at 128, so the values stay between 88 and 168.
    file.setUint8(44 + at, 128 + loudness * Math.sin((2 * Math.PI * 330 * at) / RATE));
  }

  return file.buffer;
}
