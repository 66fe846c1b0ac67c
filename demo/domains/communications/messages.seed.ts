/*
 * Fills the inbox and the feed of each demo user with the same three pieces of news. Each piece
 * becomes a notification, an email about it and a post that is linked to the user's feed; the
 * latest one is also sent as a text message.
 */
import { DEMO_USERS } from '@demo/demo-users';
import { seed } from '@demo/engine/seed';
import { playbookSeed } from '../playbook/playbook.seed';

const NEWS = [
  [
    'shift_start_change',
    'Your shift on Elm Street now starts at 6:30 AM.',
    'Please confirm the new time by this evening.',
  ],
  ['plan_approved', 'The plan for Route 9 was approved.', 'Twelve trucks are wanted from 7 AM.'],
  [
    'ticket_missing',
    'A ticket from yesterday is still missing.',
    'Take a picture of it, or ask the plant for a copy.',
  ],
] as const;

/** The messages of each demo user, and the news in their feed. */
export const messagesSeed = seed('messages', [playbookSeed], ({ db, calendar }) => {
  for (const { id: user } of Object.values(DEMO_USERS)) {
    // The entries are numbered before they are reversed, so the oldest is added first while index
    // 0 stays the latest. Index 0 falls on yesterday and index 2 on three days ago.
    for (const [index, [kind, headline, more]] of [...NEWS.entries()].toReversed()) {
      const at = calendar.at(-1 - index, '16:05');
      const subject = db.add('notifications', { 'notification-type': kind });
      const message = {
        user,
        subject,
        'message-sent-at': at,
        'created-at': at,
        'message-delivery-status-updated-at': calendar.minutesAfter(1, at),
      };

      db.add('communications', {
        ...message,
        'message-type': 'Email',
        'delivery-status': 'delivered',
        details: {
          mail_text: `${headline}\n${more}`,
          mail_html: JSON.stringify(`<p>Hello,</p><p><b>${headline}</b></p><p>${more}</p>`),
        },
      });
      // The trucker's text message fails, so the demo has an example of a failed delivery with its
      // error code.
      if (index === 0)
        db.add('communications', {
          ...message,
          'message-type': 'TextMessage',
          'delivery-status': user === DEMO_USERS.trucker.id ? 'failed' : 'delivered',
          details: user === DEMO_USERS.trucker.id ? { error_code: 30003 } : {},
        });

      const post = db.add('posts', {
        'post-type': 'notification',
        'creator-name': kind,
        'published-at': at,
        'short-text-content': headline,
        'text-content': `${headline} ${more}`,
      });
      db.add('user-post-feed-posts', { user, post, 'feed-at': at, score: 1 });
    }
  }
});
