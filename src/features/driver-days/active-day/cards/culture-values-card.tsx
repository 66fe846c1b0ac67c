import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import { compact } from '@lib/values/presence';
import { CardSubheading } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { observer } from 'mobx-react-lite';
import { SettingCard } from './setting-card';

const INCLUDES = [
  'trucker-memberships',
  'trucker-memberships.trucker',
  'trucker-memberships.trucker.broker',
  'trucker-memberships.trucker.culture-values',
];

/**
 * The values that the driver's truckers and their branches have written about themselves. If there are none, the card is left
 * out.
 */
export const CultureValuesCard = observer(function CultureValuesCard({ driverId }: { driverId: string }) {
  const store = useService(Store);
  const queryAll = useService(QueryAll);

  const { value: organizations = [] } = useComputedTask(driverId, function* (id) {
    const driver = yield* store.find('user', id, { reload: true, include: INCLUDES });
    const truckers = uniq(compact(driver.truckerMemberships.map(({ trucker }) => trucker)));
    const branchIds = uniq(compact(truckers.map(({ brokerId }) => brokerId)));
    const branches = yield* queryAll.byIds('broker', branchIds, { include: 'culture-values' });

    return [...truckers, ...branches].filter(({ cultureValues }) => cultureValues.length > 0);
  });

  if (organizations.length === 0) return null;

  return (
    <SettingCard title="Culture Values" hiddenBy="isHidingCultureValuesOnDriverDay">
      {organizations.map(({ clientId, companyName, cultureValues }) => (
        <div key={clientId} className="divide-y wrap-anywhere">
          <CardSubheading title={companyName} />
          <List aria-label={joinPresent(['Values of', companyName])}>
            {sortBy(cultureValues, 'sequenceIndex').map(({ id, name, description }) => (
              <ListItem key={id} title={name} subtitle={description} />
            ))}
          </List>
        </div>
      ))}
    </SettingCard>
  );
});
