import { seed } from '@demo/engine/seed';

const BUILDS = [
  { build: 410, daysAgo: 41, sha: '5c1e9a07d3', android: 'released', ios: 'released' },
  { build: 411, daysAgo: 23, sha: 'b82f40c6e1', android: 'released', ios: 'rejected' },
  { build: 412, daysAgo: 19, sha: '09d7c3be54', android: 'released', ios: 'released' },
  { build: 413, daysAgo: 1, sha: 'e6a15f8290', android: 'in_review', ios: null },
];

export const appReleasesSeed = seed('app-releases', [], ({ db, calendar }) => {
  for (const { build, daysAgo, sha, android, ios } of BUILDS) {
    const at = calendar.at(-daysAgo, '14:00');

    db.add('native-app-releases', {
      'build-number': String(build),
      'git-tag': `v${String(build).split('').join('.')}`,
      'git-sha': sha,
      'created-at': at,
      'release-channel-details': [
        { channel: 'google-play-store', last_submitted_at: at, status: android },
        { channel: 'apple-app-store', last_submitted_at: at, status: ios },
      ].filter(({ status }) => status),
    });
  }
});
