import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';

const WRITING_TIME = 4000;

const SCOPES = [
  'BrokerMembership:manager',
  'BrokerMembership:operations',
  'CustomerMembership:manager',
  'CustomerMembership:operations',
  'TruckerMembership:manager',
  'TruckerMembership:operations',
];

export const releaseNotes = resource('release-notes', {
  required: ['headline'],
  topMeta: ({ filters }) => (filters.get('id') === '-1' ? { scopes: SCOPES } : {}),
  onCreate: (note, { later }) => later(WRITING_TIME, () => suggest(note)),
  onUpdate(note, { later }, previous) {
    if ('description' in previous) later(WRITING_TIME, () => suggest(note));
  },
});

/** Stands in for a language model: headlines from the note's first sentence, and terms from its longer words. */
export function suggest(note: Row): void {
  const description = note.text('description');
  const sentence = description.split(/[.!?]\s/)[0]?.replace(/[.!?]$/, '') ?? '';
  const subject = sentence || note.text('headline');
  const words = [...new Set(description.toLowerCase().match(/\b[a-z]{8,}\b/g))];

  note.set({
    'suggested-headlines': [
      subject,
      `New: ${subject.charAt(0).toLowerCase()}${subject.slice(1)}`,
      `${note.text('headline')}, made easier`,
    ],
    'glossary-term-suggestions': words
      .slice(0, 3)
      .map((word, index) => `${index + 1}. ${word.charAt(0).toUpperCase()}${word.slice(1)}`),
  });
}
