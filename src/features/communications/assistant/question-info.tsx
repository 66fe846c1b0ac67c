import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { capitalize } from '@lib/text/casing';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { SessionUser } from '@session/user/session-user';
import { Badge } from '@ui/badges/badge';
import { TextLink } from '@ui/navigation/text-link';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';

const KINDS = [
  ['broker', 'Branch'],
  ['customer', 'Customer'],
  ['trucker', 'Trucker'],
] as const;

/** "- Trucker Manager at Ash Haulage" */
export function roleOf(user: RecordOf<'user'>): string {
  if (user.isAdmin) return '- Ovan Admin';

  for (const { organization, kind } of user.memberships) {
    const label = KINDS.find(([type]) => organization?.isA(type))?.[1];
    if (!label || !organization) continue;

    const role = kind === 'operations' ? 'Member' : capitalize(kind ?? '');
    return `- ${label} ${role} at ${organization.companyName ?? ''}`;
  }

  return '';
}

/** The time of a question, and the user who asked it. */
export const QuestionInfo = observer(function QuestionInfo({
  question,
  showAskedBy,
}: {
  question: RecordOf<'question'>;
  showAskedBy?: boolean;
}) {
  const { isAdmin } = useService(SessionUser);
  const formatWhen = useFormatWhen();
  const { askedBy, createdBy, askedById, createdById } = question;

  return (
    <span className="flex flex-wrap items-center gap-x-2 gap-y-1 text-xs text-ink-muted">
      <Facts
        of={[
          showAskedBy && askedBy && (
            <>
              Asked by{' '}
              {isAdmin ? (
                <TextLink to="browse.users.show" params={{ user_id: askedBy.id }} className="relative">
                  {askedBy.name}
                </TextLink>
              ) : (
                askedBy.name
              )}{' '}
              {roleOf(askedBy)}
            </>
          ),
          createdBy?.name && askedById !== createdById && `Created by ${createdBy.name}`,
          formatWhen(question.createdAt),
        ]}
      />
      {question.isPublic && <Badge tone="green">Public</Badge>}
    </span>
  );
});
