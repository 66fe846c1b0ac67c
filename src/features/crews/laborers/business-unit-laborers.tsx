import { useParam } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useTask } from '@core/views/use-task';
import { isListed } from '@data/loading/record-list';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { joinPresent } from '@lib/text/join';
import { BusinessUnitOptions } from '@records/option-lists/business-unit-options';
import { SessionUser } from '@session/user/session-user';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { Card, CardBody } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';

type Laborers = readonly RecordOf<'laborer'>[];

/** Lists the people of each business unit. Load the laborers with their `business-unit-laborers`. */
export const BusinessUnitLaborers = observer(function BusinessUnitLaborers({
  laborers,
}: {
  laborers: Laborers;
}) {
  const units = useService(BusinessUnitOptions).forBranch(useParam('branch_id'));

  return (
    <LoadedItems from={units} empty={{ icon: 'business-unit', title: 'The branch has no business units' }}>
      {(items) => (
        <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2">
          {items.map((unit) => (
            <UnitCard key={unit.id} unit={unit} laborers={laborers} />
          ))}
        </div>
      )}
    </LoadedItems>
  );
});

const UnitCard = observer(function UnitCard({
  unit,
  laborers,
}: {
  unit: RecordOf<'business-unit'>;
  laborers: Laborers;
}) {
  const store = useService(Store);
  const { isManagerOfCustomer } = useService(SessionUser);
  const linksOf = (laborer: RecordOf<'laborer'>) =>
    laborer.businessUnitLaborers.filter(({ businessUnitId }) => businessUnitId === unit.id);
  const others = laborers.filter((laborer) => linksOf(laborer).length === 0);
  const links = laborers.flatMap(linksOf).filter(isListed);

  const addTask = useTask(function* (laborerId: string) {
    yield* trySave(store.create('business-unit-laborer', { businessUnit: unit, laborerId }));
  });

  return (
    <Card title={unit.displayName}>
      <List>
        {links.map((link) => (
          <ListItem
            key={link.id}
            title={link.laborer?.nickname}
            subtitle={link.laborer?.classificationName}
            actions={isManagerOfCustomer && <DeleteBtn size="sm" label="Remove" model={link} />}
          />
        ))}
      </List>

      {isManagerOfCustomer && (
        <CardBody>
          <Select<string>
            label={`Add a laborer to ${unit.displayName}`}
            isLabelHidden
            blankLabel="Add a laborer"
            value={null}
            options={idOptions(others, ({ nickname, classificationName }) =>
              joinPresent([nickname, classificationName], ', '),
            )}
            onChange={addTask.start}
          />
        </CardBody>
      )}
    </Card>
  );
});
