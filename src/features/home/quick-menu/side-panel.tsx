import { Admission } from '@core/router/admission';
import type { LinkTarget } from '@core/router/link-target';
import { Router } from '@core/router/router';
import { useApp, useService } from '@core/services/use-service';
import { sleep } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { startOfDay } from '@lib/dates/day';
import { sortBy } from '@lib/lists/sort-by';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { CUSTOMER, TRUCKER } from '@session/navigation/perspectives';
import { Btn } from '@ui/buttons/btn';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { type ComponentType, useState } from 'react';
import { JUMP_TO_OPTIONS } from '../fast-menu/jump-to-options';
import { UserMemberships } from './user-memberships';

export interface PanelProps {
  id: string;
  /** The record's own page. */
  link: LinkTarget | undefined;
  /** The text that the user has typed after the record's name. */
  text: string;
  /** Writes the record's name alone into the search field. */
  onClearText: () => void;
}

const TYPING_PAUSE_MS = 500;
const COMMENTS_SHOWN = 3;

/** Agreements and rates with a customer, who buys, or with a trucker, who sells. Only for users who may open the agreements. */
const ratesOf = (type: 'Customer' | 'Trucker') =>
  observer(function Rates({ id, text, link: organization }: PanelProps) {
    const app = useApp();
    const queryAll = useService(QueryAll);
    const side = type === 'Customer' ? 'buyer' : 'seller';

    const found = useComputedTask([id, text], function* () {
      if (!text) return [];
      yield* sleep(TYPING_PAUSE_MS);

      const agreements = yield* queryAll.perform('rate-agreement', {
        filter: { q: text, status: 'active', [side]: `${type}|${id}` },
      });
      const rates = yield* queryAll.perform('rate', {
        filter: { 'name-like': text, status: 'active', [`rated-${side}`]: `RateAgreement@${type}|${id}` },
        include: 'rated',
      });

      return [
        ...agreements.map((agreement) => ({
          id: `agreement-${agreement.id}`,
          title: agreement.name,
          link: JUMP_TO_OPTIONS['rate-agreement'].linkTo(agreement, app),
        })),
        ...rates.map((rate) => ({
          id: `rate-${rate.id}`,
          title: rate.name,
          link: JUMP_TO_OPTIONS.rate.linkTo(rate, app),
        })),
      ];
    });

    const to = `${type === 'Customer' ? CUSTOMER : TRUCKER}.rate-agreements` as const;
    const params = organization && app.use(Router).resolve(organization)?.params;
    if (!app.use(Admission).isOpen({ to, params })) return null;

    return (
      <LoadedList
        aria-label="Rate agreements and rates"
        size="sm"
        from={found.current}
        empty={{ title: text ? 'No rates found' : 'Type on to find rates', isCompact: true }}
      >
        {({ title, link }) => <ListItem title={title || 'Unnamed'} link={link} />}
      </LoadedList>
    );
  });

const Comments = observer(function Comments({ id }: PanelProps) {
  const queryAll = useService(QueryAll);
  const formatWhen = useFormatWhen();
  const [isShowingAll, setShowingAll] = useState(false);
  const comments = useComputedTask(id, function* (dayId) {
    const all = yield* queryAll.perform('comment', {
      filter: { commentable: `TruckerShiftSet|${dayId}` },
      include: 'created-by',
    });
    return sortBy(
      all.filter((comment) => comment.isVisible),
      'createdAt',
    );
  });
  const { value = [] } = comments;

  return (
    <>
      {!isShowingAll && value.length > COMMENTS_SHOWN && (
        <Btn size="sm" variant="ghost" onClick={() => setShowingAll(true)}>
          {`Show all ${value.length} comments`}
        </Btn>
      )}
      <LoadedList
        aria-label="Comments"
        size="sm"
        from={comments}
        items={isShowingAll ? value : value.slice(-COMMENTS_SHOWN)}
        empty={{ title: 'No comments', isCompact: true }}
      >
        {({ body, createdBy, createdAt }) => (
          <ListItem title={body} subtitle={<Facts of={[createdBy?.name, formatWhen(createdAt)]} />} />
        )}
      </LoadedList>
    </>
  );
});

const MixDesignToday = observer(function MixDesignToday({ id }: PanelProps) {
  const store = useService(Store);
  const { today, timeZoneId: zone } = useService(NavHierarchy);
  const designs = useComputedTask([id, today], function* () {
    const match = yield* saveValues(
      store.create('material-mix-design-match'),
      { asOf: startOfDay(today, zone), materialTypeId: id },
      { include: 'material-mix-designs,material-mix-designs.material-type' },
    );
    const designId = match.materialMixDesignsDetails[0]?.id;

    return designId ? [yield* store.find('material-mix-design', String(designId))] : [];
  });

  return (
    <LoadedList
      aria-label="Mix design in effect today"
      size="sm"
      from={designs}
      empty={{ title: 'No mix design is in effect today', isCompact: true }}
    >
      {({ description }) => <ListItem title={description} subtitle="In effect today" />}
    </LoadedList>
  );
});

const PANELS: Partial<Record<string, ComponentType<PanelProps>>> = {
  user: UserMemberships,
  customer: ratesOf('Customer'),
  trucker: ratesOf('Trucker'),
  'trucker-shift-set': Comments,
  'material-type': MixDesignToday,
};

/** Lets the user add something to the fixed record, such as a comment, without leaving the menu. */
export function SidePanel({
  subject: [kind, id],
  ...typed
}: Omit<PanelProps, 'id'> & { subject: readonly [string, string] }) {
  const Panel = PANELS[kind];

  return (
    Panel && (
      <div className="border-t pt-3 empty:hidden">
        <Panel id={id} {...typed} />
      </div>
    )
  );
}
