import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { Icon } from '@ui/icons/icon';
import { SearchInput } from '@ui/inputs/search-input';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import type { Candidate, Choice } from './choice';
import { useEngagementTexts } from './use-engagement-texts';

const WORDS = {
  driver: {
    search: 'Name, e-mail or mobile',
    usually: 'Usually pulls',
    none: 'No drivers yet',
    page: 'Users',
  },
  trailer: {
    search: 'Number or plate',
    usually: 'Usually pulled by',
    none: 'No trailers in service',
    page: 'Trailers',
  },
};

interface Props {
  kind: keyof typeof WORDS;
  choice: Choice<object>;
  className?: string;
  onSelected?: () => void;
}

/** Shows the chosen driver or trailer, and the candidates. The form around it saves. */
export const ChoiceFields = observer(function ChoiceFields({ kind, choice, className, onSelected }: Props) {
  return (
    <>
      <Chosen kind={kind} choice={choice} />

      <div className="flex items-center gap-2">
        <SearchInput
          className="min-w-0 flex-1"
          placeholder={WORDS[kind].search}
          value={choice.searchQuery}
          debounce={0}
          onSearch={(text) => (choice.searchQuery = text)}
        />
        <Btn onClick={() => (choice.filterUnassigned = !choice.filterUnassigned)}>
          {choice.filterUnassigned ? 'Show Busy' : 'Hide Busy'}
        </Btn>
      </div>

      {choice.note && <p className="text-warning-ink">{choice.note}</p>}

      <Loaded from={choice.options}>
        {() =>
          choice.candidates.length > 0 ? (
            <List aria-label={`${kind}s`} className={className}>
              {choice.candidates.map((candidate) => (
                <ShiftOptionButton
                  key={candidate.id}
                  option={candidate}
                  isSelected={candidate.id === choice.chosenId}
                  onClick={() => {
                    choice.select(candidate.id);
                    onSelected?.();
                  }}
                />
              ))}
            </List>
          ) : (
            <NoCandidates kind={kind} choice={choice} />
          )
        }
      </Loaded>
    </>
  );
});

const NoCandidates = observer(function NoCandidates({ kind, choice }: Props) {
  const { none, page } = WORDS[kind];
  if (choice.hasNone)
    return <EmptyState isCompact title={none} description={`Add one on the trucker’s page “${page}”.`} />;

  return <EmptyState isCompact title={`No ${choice.filterUnassigned ? 'free ' : ''}${kind}s found`} />;
});

const Chosen = observer(function Chosen({ kind, choice }: Props) {
  const { chosenId, chosenLabel, suggestions, suggestedId } = choice;
  const describe = useEngagementTexts();

  return (
    <div className="grid grid-cols-1 gap-2 rounded-card bg-sunken p-3">
      <div className="flex min-h-control-sm items-center justify-between gap-2">
        <output className="min-w-0 font-medium wrap-anywhere">
          {chosenId ? chosenLabel : <span className="text-ink-muted">No {kind}</span>}
        </output>
        {chosenId && (
          <Btn variant="ghost" size="sm" onClick={() => choice.select(null)}>
            Remove
          </Btn>
        )}
      </div>

      {suggestions.length > 0 && (
        <div className="flex flex-wrap items-center gap-2">
          <span className="text-ink-muted">{WORDS[kind].usually}</span>
          {suggestions.map(({ id, label, engagements }) => (
            <Btn
              key={id}
              size="sm"
              className="max-w-full"
              icon={id === suggestedId ? 'check' : 'plus'}
              aria-pressed={id === suggestedId}
              onClick={() => (choice.suggestedId = id === suggestedId ? undefined : id)}
            >
              {[label, ...describe(engagements)].join(' · ')}
            </Btn>
          ))}
        </div>
      )}
    </div>
  );
});

interface OptionProps {
  option: Candidate;
  isSelected: boolean;
  onClick: () => void;
}

const ShiftOptionButton = observer(function ShiftOptionButton({ option, isSelected, onClick }: OptionProps) {
  const describe = useEngagementTexts();

  return (
    <ListItem
      title={option.label}
      subtitle={option.detail}
      isSelected={isSelected}
      onClick={onClick}
      aside={
        <>
          {option.hasRefused && <Badge tone="red">Refused this shift</Badge>}
          {option.isKnown && <Badge tone="green">Knows the job</Badge>}
          {describe(option.engagements).map((text) => (
            <Badge key={text} tone="yellow">
              {text}
            </Badge>
          ))}
          {isSelected && <Icon name="check" />}
        </>
      }
    />
  );
});
