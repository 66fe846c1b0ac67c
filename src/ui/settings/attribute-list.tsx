import type { Flow, Run } from '@core/tasks/run';
import { saveValidValues } from '@data/persistence/save-values';
import { toTheEnd } from '@data/persistence/to-the-end';
import type { BaseModel } from '@data/records/base-model';
import { groupToMap } from '@lib/lists/group-by';
import type { Maybe } from '@lib/values/presence';
import { Card } from '@ui/cards/card';
import { CARD_SURFACE } from '@ui/cards/card-surface';
import { followUp } from '@ui/forms/follow-up';
import type { Step } from '@ui/forms/step';
import { KeepsEntries } from '@ui/inputs/keeps-entries';
import { EmptyState } from '@ui/states/empty-state';
import { AttributeField } from './attribute-field';
import { matchesSearch, type SettingOption, type SettingValues } from './setting-option';

interface AttributeListProps<ModelName extends string> {
  options: readonly SettingOption<NoInfer<ModelName>>[];
  /** The records by the `model` of the options. If a record is missing, its rows are left out. */
  models: Record<ModelName, Maybe<BaseModel>>;
  /** Shows only the rows whose label contains this text. */
  searchText?: string;
  /** Called after each save. Use it to reload values that the server computes from the record. */
  afterSave?: (record: BaseModel) => Step;
}

/** A table of settings, a card for each group. Each row is edited in place and saved by itself. */
export function AttributeList<ModelName extends string>(props: AttributeListProps<ModelName>) {
  const { options, models, searchText = '', afterSave } = props;

  const rows = options.flatMap((setting) => {
    const model = models[setting.model];
    return model && matchesSearch(setting, searchText) ? [{ setting, model }] : [];
  });

  // The reload also runs after the user has left the page, because other screens need the new values.
  function save(record: BaseModel, values: SettingValues): Run<void> {
    return toTheEnd(record, function* (): Flow {
      yield* saveValidValues(record, values);
      yield* followUp(record, () => afterSave?.(record));
    });
  }

  return (
    <>
      {rows.length === 0 && <EmptyState icon="search" title="No setting matches" className={CARD_SURFACE} />}
      <KeepsEntries
        items={[...groupToMap(rows, ({ setting }) => setting.group ?? '')]}
        keyOf={([group]) => group}
      >
        {([group, members]) => (
          <Card title={group} shouldAnimate={false}>
            <KeepsEntries
              items={members}
              keyOf={({ setting, model }) => `${model.clientId}.${setting.attribute}`}
            >
              {({ setting, model }) => (
                <AttributeField
                  setting={setting}
                  model={model}
                  inForceOn={setting.inForceOn && models[setting.inForceOn]}
                  onChange={(values) => save(model, values)}
                />
              )}
            </KeepsEntries>
          </Card>
        )}
      </KeepsEntries>
    </>
  );
}
