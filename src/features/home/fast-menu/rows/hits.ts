import type { App } from '@core/services/app';
import { joinPresent } from '@lib/text/join';
import { Masquerade } from '@session/user/masquerade';
import { SessionUser } from '@session/user/session-user';
import type { MenuRow } from '../menu-row';
import { type Hit, RecordSearch } from '../record-search';
import { type SearchKindName, searchKind } from '../search-kinds';

const GROUP = 'Top Hits';

export const hitRow = (kind: SearchKindName, { id, title, subtitle, link }: Hit, group = GROUP): MenuRow => ({
  key: `${kind}-${id}`,
  group,
  title: title ?? '',
  isName: true,
  subtitle: subtitle ?? (kind === 'user' ? 'User' : undefined),
  icon: searchKind(kind).icon,
  link,
});

/** Returns rows for the records that match. An administrator can also act as a user who was found. */
export function hitRows(app: App, text: string, only?: SearchKindName): MenuRow[] {
  const { isAdmin, userId } = app.use(SessionUser);
  const masquerade = app.use(Masquerade);

  return app
    .use(RecordSearch)
    .find(text, only)
    .flatMap(({ kind, record }) => {
      const hit = hitRow(kind, record);
      if (kind !== 'user' || !isAdmin || record.id === userId) return [hit];

      return [
        hit,
        {
          key: `masquerade-${record.id}`,
          group: GROUP,
          title: joinPresent(['Masquerade as', record.title]),
          isName: true,
          icon: 'mask',
          isPending: masquerade.isMasqueradingAs(record),
          onSelect: () => masquerade.enterMasqueradeModeTask.start(record.id),
        },
      ];
    });
}
