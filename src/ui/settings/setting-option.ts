import type { BaseModel } from '@data/records/base-model';
import { humanize, underscore } from '@lib/text/casing';
import { containsText } from '@lib/text/search';
import type { Step } from '@ui/forms/step';
import type { ReactNode } from 'react';

/** New values by attribute: one entry, or two for a setting with a dependent attribute. */
export type SettingValues = Record<string, unknown>;

export interface SettingViewProps<Value = unknown> {
  model: BaseModel;
  attribute: string;
  dependentAttribute?: string;
  value: Value | null | undefined;
}

/** An editor gets the record's own value, which is blank while the setting is inherited. */
export interface SettingEditorProps<Value = unknown> extends SettingViewProps<Value> {
  label: string;
  unit?: string;
  isInheritable?: boolean;
  /** Fails when the server refuses. */
  onSave: (values: SettingValues) => Step;
  /** Closes the editor. */
  onCancel: () => void;
}

/** Describes one row of a table of settings. */
export interface SettingOption<ModelName extends string = string> {
  attribute: string;
  attributeType: 'boolean' | 'integer' | 'text' | 'custom';
  /** The name under which the host passes the record that holds the setting. */
  model: ModelName;
  /** Made from the attribute unless given. */
  label?: string;
  hint?: string;
  group?: string | null;
  valueIfBlank?: string;
  /** Follows a whole number: "days". */
  unit?: string;
  isEditable?: boolean;
  /** Without a value of its own, the record takes that of the level above it. */
  isInheritable?: boolean;
  /** Holds the record's own value, where `attribute` is the value in force. Writes go here. */
  explicitAttribute?: string;
  /** The record that has the value in force, where that is not `model`: a setting record's organization. */
  inForceOn?: ModelName;
  /** A second attribute that the custom components read and write with the first. */
  dependentAttribute?: string;
  customShowComponent?: (props: SettingViewProps<never>) => ReactNode;
  customEditComponent?: (props: SettingEditorProps<never>) => ReactNode;
}

export function labelOf({ label, attribute, attributeType }: SettingOption): string {
  return label || `${humanize(underscore(attribute))}${attributeType === 'boolean' ? '?' : ''}`;
}

export function matchesSearch(setting: SettingOption, searchText: string): boolean {
  return containsText(labelOf(setting), searchText.trim());
}

/** Returns the values to save for an editor's value, by field. */
export function valuesToWrite(setting: SettingOption, values: SettingValues): SettingValues {
  const { attribute, explicitAttribute = attribute } = setting;
  if (!(attribute in values)) return values;

  const { [attribute]: value, ...others } = values;
  return { ...others, [explicitAttribute]: value };
}
