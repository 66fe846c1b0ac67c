import type { BaseModel } from '@data/records/base-model';
import { humanize, underscore } from '@lib/text/casing';
import { containsText } from '@lib/text/search';
import type { Step } from '@ui/forms/step';
import type { ReactNode } from 'react';

/** The new values by attribute. A setting with a dependent attribute has two. */
export type SettingValues = Record<string, unknown>;

export interface SettingViewProps<Value = unknown> {
  model: BaseModel;
  attribute: string;
  dependentAttribute?: string;
  value: Value | null | undefined;
}

/** The props of a setting's editor. Its value is the record's own, which is blank while the setting is inherited. */
export interface SettingEditorProps<Value = unknown> extends SettingViewProps<Value> {
  label: string;
  unit?: string;
  isInheritable?: boolean;
  /** Saves the values. Fails if the server refuses. */
  onSave: (values: SettingValues) => Step;
  /** Closes the editor. */
  onCancel: () => void;
}

/** Describes one row of a table of settings. */
export interface SettingOption<ModelName extends string = string> {
  attribute: string;
  attributeType: 'boolean' | 'integer' | 'text' | 'custom';
  /** The name of the record that holds the setting, among the `models` of the list. */
  model: ModelName;
  /** By default, the label is made from the attribute. */
  label?: string;
  hint?: string;
  group?: string | null;
  /** By default, "Not set". */
  valueIfBlank?: string;
  /** Shown after a whole number, such as "days". */
  unit?: string;
  isEditable?: boolean;
  /** Set this if the record takes the value of the level above when it has none of its own. */
  isInheritable?: boolean;
  /** The attribute with the record's own value, if `attribute` is the value that applies. Changes are written to this one. */
  explicitAttribute?: string;
  /** The name of the record whose value applies, if it is not `model`, such as the organization of a setting record. */
  inForceOn?: ModelName;
  /** A second attribute, which the custom components show and edit together with the first. */
  dependentAttribute?: string;
  /** Changes a value before it is saved. If it returns something falsy, the value is saved as it is. */
  setTransform?: (value: unknown) => unknown;
  customShowComponent?: (props: SettingViewProps<never>) => ReactNode;
  customEditComponent?: (props: SettingEditorProps<never>) => ReactNode;
}

export function labelOf({ label, attribute, attributeType }: SettingOption): string {
  return label || `${humanize(underscore(attribute))}${attributeType === 'boolean' ? '?' : ''}`;
}

export function matchesSearch(setting: SettingOption, searchText: string): boolean {
  return containsText(labelOf(setting), searchText.trim());
}

/** Returns the values to save, by field. */
export function valuesToWrite(setting: SettingOption, values: SettingValues): SettingValues {
  const { attribute, explicitAttribute = attribute, setTransform } = setting;
  if (!(attribute in values)) return values;

  const { [attribute]: value, ...others } = values;
  return { ...others, [explicitAttribute]: setTransform?.(value) || value };
}
