import type { BaseModel } from '@data/records/base-model';
import { yesNo } from '@lib/labels/value-labels';
import { joinPresent } from '@lib/text/join';
import { isBlank, type Maybe } from '@lib/values/presence';
import { isInherited } from '@records/settings/is-setting-value-from-organization';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { useStaged } from '@ui/buttons/use-staged';
import type { Step } from '@ui/forms/step';
import { OrBlank } from '@ui/text/or-blank';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { EditBoolean, EditInteger, EditText } from './plain-editors';
import { labelOf, type SettingOption, type SettingValues, valuesToWrite } from './setting-option';

const EDITORS = { boolean: EditBoolean, integer: EditInteger, text: EditText, custom: undefined };

interface AttributeFieldProps {
  setting: SettingOption;
  model: BaseModel;
  /** The record whose value applies, such as the organization above. By default, `model`. */
  inForceOn?: Maybe<BaseModel>;
  /** Saves the values. If it fails, the editor stays open with the server's error. */
  onChange: (values: SettingValues) => Step;
}

/** Shows one setting as a row of a card. If the user edits it, an editor replaces the value. */
export const AttributeField = observer(function AttributeField(props: AttributeFieldProps) {
  const { setting, model, onChange } = props;
  const { attribute, dependentAttribute, isInheritable, isEditable = true } = setting;
  const { isStaged: isEditing, setIsStaged: setIsEditing, focusRef } = useStaged();

  const label = labelOf(setting);
  const View = setting.customShowComponent;
  const Editor = setting.customEditComponent ?? EDITORS[setting.attributeType];

  // TypeScript cannot know which component fits which attribute, so the values have no type here.
  const inForceOn = props.inForceOn ?? model;
  const value = inForceOn.getValue(attribute) as never;
  const ownValue = model.getValue(setting.explicitAttribute ?? attribute) as never;

  return (
    <dl className="grid min-h-11 grid-cols-1 gap-x-6 gap-y-1 px-gutter py-3 sm:grid-cols-[2fr_3fr]">
      <dt className="min-w-0 wrap-break-word text-ink-muted">
        {label}
        {setting.hint && <p className="text-xs/5 text-ink-subtle">{setting.hint}</p>}
      </dt>

      <dd className={cn('min-w-0', !isEditing && 'flex items-start gap-3')}>
        {isEditing && Editor ? (
          <Editor
            {...{ model, attribute, dependentAttribute, label, isInheritable }}
            unit={setting.unit}
            value={ownValue}
            onSave={(values) => onChange(valuesToWrite(setting, values))}
            onCancel={() => setIsEditing(false)}
          />
        ) : (
          <>
            <div className="min-w-0 grow wrap-break-word whitespace-pre-line">
              {View ? (
                <View model={inForceOn} {...{ attribute, dependentAttribute, value }} />
              ) : (
                <OrBlank blank={setting.valueIfBlank ?? 'Not set'}>{plainText(value, setting.unit)}</OrBlank>
              )}
            </div>

            {isInheritable && isInherited(ownValue, value) && <Badge className="-my-0.5">Inherited</Badge>}
            {isEditable && Editor && (
              <Btn
                ref={focusRef}
                variant="ghost"
                size="sm"
                icon="edit"
                aria-label={`Edit ${label}`}
                tooltip="Edit"
                className="-my-1 shrink-0 touch:-my-3"
                onClick={() => setIsEditing(true)}
              />
            )}
          </>
        )}
      </dd>
    </dl>
  );
});

function plainText(value: Maybe<string | number | boolean | readonly string[]>, unit?: string): string {
  if (typeof value === 'boolean') return yesNo(value);
  if (isBlank(value)) return '';

  return joinPresent([[value].flat().join(', '), unit], ' ');
}
