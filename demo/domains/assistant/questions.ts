import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { isPresent } from '@lib/values/presence';
import { branchOf } from '../people/members';
import { beginAnswer } from './answering';

const THINKING_MS = 1000;

/** Whether the question is published to this user: to everybody, to one organization, or also to those beneath it. */
function isPublishedTo(question: Row, user: Row): boolean {
  if (!question.flag('is-public')) return false;

  const scope = question.one('public-organization-scope');
  const organizations = user.db.where('memberships', { user }).map((each) => each.one('organization'));

  return (
    !scope ||
    organizations.some(
      (each) =>
        each === scope ||
        (each && question.flag('is-public-to-organization-children') && branchOf(each) === scope),
    )
  );
}

export const questions = resource('questions', {
  required: ['content'],
  isVisible: (question, { user }) =>
    user.flag('is-admin') ||
    question.one('asked-by') === user ||
    question.one('created-by') === user ||
    isPublishedTo(question, user),
  filters: {
    'with-feedback': (question, { isTrue }) =>
      isPresent(question.one('answer')?.one('feedback')?.text('notes')) === isTrue,
    'without-related-content': (question, { isTrue }) =>
      ((question.one('answer')?.many('related-contents').length ?? 0) === 0) === isTrue,
    'is-assigned': (question, { isTrue }) => Boolean(question.one('assigned-to')) === isTrue,
  },
  validate(question, { user }) {
    if (!question.one('asked-by')) question.set({ 'asked-by': user });
  },
  onCreate(question, { later }) {
    later(THINKING_MS, () => beginAnswer(question, later));
  },
  onUpdate(question, { later, calendar }, previous) {
    if (question.flag('recreate-answer')) {
      question.set({ 'recreate-answer': false });
      later(THINKING_MS, () => beginAnswer(question, later));
    }
    if ('is-triaged' in previous)
      question.set({ 'triaged-at': question.flag('is-triaged') ? calendar.now : null });
  },
});
