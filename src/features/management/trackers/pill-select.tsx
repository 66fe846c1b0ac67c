import { formatKey } from '@lib/labels/key-labels';
import { lookUp } from '@lib/values/objects';
import type { Maybe } from '@lib/values/presence';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { Menu, MenuItem } from '@ui/overlays/menu';
import type { Tone } from '@ui/theme/tone';
import {
  Ban,
  Bug,
  CheckCheck,
  CircleCheck,
  CirclePause,
  ClipboardCheck,
  Code,
  Database,
  Laptop,
  type LucideIcon,
  Merge,
  MessagesSquare,
  Microscope,
  Play,
  Presentation,
  Redo,
  Settings,
  Star,
  Wrench,
} from 'lucide-react';

type Looks = Readonly<Record<string, readonly [Tone, LucideIcon]>>;

export const KIND_LOOKS: Looks = {
  integration: ['indigo', Merge],
  feature: ['green', Star],
  bug_fix: ['red', Bug],
  quembra: ['teal', Wrench],
  change_management: ['purple', Settings],
  training: ['yellow', Presentation],
  data_seeding: ['pink', Database],
};

export const STATUS_LOOKS: Looks = {
  charter_in_discussion_com: ['blue', MessagesSquare],
  charter_ready_for_review: ['purple', ClipboardCheck],
  charter_in_discussion_dev: ['orange', Code],
  ready_for_work: ['green', Play],
  in_development: ['indigo', Laptop],
  in_rework: ['orange', Redo],
  dev_done: ['teal', CheckCheck],
  in_verification: ['yellow', Microscope],
  complete: ['green', CircleCheck],
  on_hold: ['grey', CirclePause],
  blocked: ['red', Ban],
};

interface Props<Value extends string> {
  label: string;
  value: Maybe<Value>;
  blankLabel: string;
  options: readonly Value[];
  looks: Looks;
  onChange: (value: Value) => void;
}

/** Shows a value as a pill, which opens a list of the other values. A value without an entry in `looks` has no colour. */
export function PillSelect<Value extends string>({
  label,
  value,
  blankLabel,
  options,
  looks,
  onChange,
}: Props<Value>) {
  const [tone, icon] = lookUp(looks, value ?? '') ?? [];
  const text = formatKey(value) || blankLabel;

  return (
    <Menu
      aria-label={label}
      trigger={
        <Btn size="sm" variant="ghost" aria-label={`${label}: ${text}`}>
          <Badge variant="soft" tone={tone} icon={icon}>
            {text}
          </Badge>
        </Btn>
      }
    >
      {options.map((option) => (
        <MenuItem key={option} icon={lookUp(looks, option)?.[1]} onClick={() => onChange(option)}>
          {formatKey(option)}
        </MenuItem>
      ))}
    </Menu>
  );
}
