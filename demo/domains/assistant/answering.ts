import type { Row } from '@demo/database/row';
import { sortByDescending } from '@lib/lists/sort-by';

const WRITING_MS = 2500;
const MIN_WORD_LENGTH = 4;
const MAX_SOURCES = 3;

const MOTIVATIONS = [
  [/^(how|explain|what)/i, 'how-to'],
  [/(where|which|who|when)/i, 'find-information'],
  [/(not |error|wrong|missing|fail)/i, 'report-a-problem'],
] as const;

const wordsOf = (text: string) =>
  new Set(
    text
      .toLowerCase()
      .split(/[^a-z]+/)
      .filter((word) => word.length >= MIN_WORD_LENGTH)
      .map((word) => word.replace(/s$/, '')),
  );

const headingOf = (content: Row) => content.text(content.is('glossary-terms') ? 'term' : 'headline');
const bodyOf = (content: Row) => content.text(content.is('glossary-terms') ? 'definition' : 'description');

/** Returns the company's texts that share the most words with the question. */
function sourcesFor(question: Row): { content: Row; similarity: number }[] {
  const asked = wordsOf(question.text('content'));
  const written = [
    ...question.db.all('glossary-terms'),
    ...question.db.where('release-notes', { 'is-published': true }),
  ].filter((content) => bodyOf(content));

  const scored = written.map((content) => {
    const shared = [...wordsOf(headingOf(content))].filter((word) => asked.has(word)).length;
    return { content, similarity: Math.min(1, shared / Math.max(1, Math.min(asked.size, 4))) };
  });

  return sortByDescending(
    scored.filter(({ similarity }) => similarity > 0),
    'similarity',
  ).slice(0, MAX_SOURCES);
}

const NOTHING_FOUND =
  'I have found nothing about this in the glossary or the release notes. Ask your dispatcher, or put it in other words.';

/** Fills in the text and the related contents of a blank answer. */
export function writeAnswer(answer: Row, text?: string): void {
  const question = answer.one('question');
  if (!question) return;

  const sources = sourcesFor(question);
  const written = sources.map(({ content }) => `**${headingOf(content)}:** ${bodyOf(content)}`).join('\n\n');

  answer.set({
    content: text ?? (written || NOTHING_FOUND),
    prompt: `Answer for a haulage company: ${question.text('content')}`,
    'related-contents': sources.map(({ content, similarity }) =>
      answer.db.add('answer-related-contents', { 'related-content': content, similarity }),
    ),
  });
  question.set({
    'motivation-guess':
      MOTIVATIONS.find(([pattern]) => pattern.test(question.text('content')))?.[1] ?? 'other',
  });
}

/** Adds a blank answer to the question, and fills it in a little later. */
export function beginAnswer(question: Row, later: (milliseconds: number, work: () => void) => void): void {
  const answer = question.db.add('answers', { question });
  question.set({ answer, answers: [...question.many('answers'), answer] });
  later(WRITING_MS, () => writeAnswer(answer));
}
