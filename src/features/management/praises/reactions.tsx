import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useTask } from '@core/views/use-task';
import { tryDelete, trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { emojiByName } from '@lib/markup/emoji';
import { joinPresent } from '@lib/text/join';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { Menu, MenuItem } from '@ui/overlays/menu';
import { observer } from 'mobx-react-lite';
import { ReactionClassificationsLoader } from './reaction-classifications-loader';

/** Shows a button for each emoji in use, to add or take back the user's own reaction. A menu has the other emojis. */
export const Reactions = observer(function Reactions({ praise }: { praise: RecordOf<'public-praise'> }) {
  const store = useService(Store);
  const { userId } = useService(SessionUser);
  const kinds = useService(ReactionClassificationsLoader).all.value ?? [];

  const reactionsOf = (kindId: string) =>
    praise.publicPraiseReactions.filter(
      ({ reactionClassificationId }) => reactionClassificationId === kindId,
    );
  const ownOf = (kindId: string) => reactionsOf(kindId).filter(({ createdById }) => createdById === userId);
  const unused = kinds.filter(({ id }) => reactionsOf(id).length === 0);

  const toggleTask = useTask({ policy: 'enqueue' }, function* (reactionClassificationId: string) {
    const own = ownOf(reactionClassificationId);

    yield* own.length > 0
      ? tryDelete(own)
      : trySave(
          store.create('public-praise-reaction', {
            publicPraise: praise,
            reactionClassificationId,
            createdById: userId,
          }),
        );
  });

  return (
    <div className="ml-auto flex flex-wrap items-center gap-1.5">
      {kinds
        .filter((kind) => !unused.includes(kind))
        .map(({ id, label }) => (
          <Btn
            key={id}
            size="sm"
            variant={ownOf(id).length > 0 ? 'primary' : undefined}
            aria-pressed={ownOf(id).length > 0}
            onClick={() => toggleTask.start(id)}
          >
            {`${emojiByName(label)} ${reactionsOf(id).length}`}
          </Btn>
        ))}
      {unused.length > 0 && (
        <Menu
          aria-label="React"
          trigger={<Btn size="sm" variant="ghost" icon="face-smile" aria-label="React" />}
        >
          {unused.map(({ id, label }) => (
            <MenuItem key={id} onClick={() => toggleTask.start(id)}>
              {joinPresent([emojiByName(label), label])}
            </MenuItem>
          ))}
        </Menu>
      )}
    </div>
  );
});
