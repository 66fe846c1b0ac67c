import { resource } from '@demo/engine/resource';

export const comments = resource('comments', {
  required: ['body', 'commentable'],
  isVisible: (comment, { user }) => !comment.flag('is-admin-only') || user.flag('is-admin'),
  // The client shows a comment as edited if the two times differ, even by a millisecond.
  onCreate: (comment) => void comment.set({ 'updated-at': comment.get('created-at') }),
  computed: {
    'trucker-shift-set': (comment) =>
      comment.many('commentable').find(({ type }) => type === 'trucker-shift-sets'),
  },
});
