import { without } from '@lib/lists/membership';
import { Btn } from '@ui/buttons/btn';
import { Menu, MenuItem } from '@ui/overlays/menu';

interface Props<Level extends string> {
  /** All levels that the user can choose, with their labels. */
  labels: Readonly<Record<Level, string>>;
  value: readonly Level[];
  onChange: (levels: readonly Level[]) => void;
}

/**
 * Shows the chosen levels as a sentence: "Group by Customer then Trucker". Each level is a menu, with which the user replaces it.
 */
export function LevelPicker<Level extends string>({ labels, value, onChange }: Props<Level>) {
  const others = (Object.keys(labels) as Level[]).filter((level) => !value.includes(level));

  const choices = (pick: (level: Level) => readonly Level[]) =>
    others.map((level) => (
      <MenuItem key={level} onClick={() => onChange(pick(level))}>
        {labels[level]}
      </MenuItem>
    ));

  // A printed report does not need this, because its columns show the levels.
  return (
    <section aria-label="Levels" className="flex flex-wrap items-center gap-2 print:hidden">
      {value.map((level, index) => (
        <div key={index} className="flex items-center gap-2">
          <span className="text-[0.8125rem] font-medium text-ink-muted">
            {index === 0 ? 'Group by' : 'then'}
          </span>
          <Menu
            trigger={
              <Btn size="sm" iconEnd="chevron-down">
                {labels[level]}
              </Btn>
            }
          >
            {value.length > 1 && (
              <MenuItem icon="times" onClick={() => onChange(without(value, level))}>
                Remove
              </MenuItem>
            )}
            {choices((other) => value.with(index, other))}
          </Menu>
        </div>
      ))}

      {others.length > 0 && (
        <Menu
          trigger={
            <Btn size="sm" variant="ghost" icon="plus">
              Add Level
            </Btn>
          }
        >
          {choices((other) => [...value, other])}
        </Menu>
      )}
    </section>
  );
}
