import { Service } from '@core/services/service';
import { isReceived, nodesOf } from '@core/store/links';
import type { RecordNode } from '@core/store/record-node';
import type { RelationshipField } from '@core/store/relationship-field';
import { task } from '@core/tasks/task';
import { NPlusOneReporter } from '@platform/error-reports/n-plus-one-reporter';
import { OnDemandLoad } from '../loading/on-demand-load';
import { FetchTimes } from './fetch-times';
import { type Link, RelationshipLoader } from './relationship-loader';

/** Fetches the records that views read and the store lacks. It waits for the render, and asks once for each type. */
export class OnDemandLoader extends Service {
  readonly #times = this.use(FetchTimes);
  readonly #nodeLoads = new WeakMap<RecordNode, OnDemandLoad>();
  readonly #linkLoads = new WeakMap<RecordNode, Map<RelationshipField, OnDemandLoad>>();

  /** The next request. Records join it until it goes out. */
  #openBatch: { nodes: RecordNode[]; load: OnDemandLoad } | undefined;

  /** The relationships that views have just read, and that are older than five minutes. */
  readonly #stale: Link[] = [];
  readonly #renewTask = task(this, (links: readonly Link[]) => this.use(RelationshipLoader).renew(links));

  notice(node: RecordNode, field: RelationshipField): void {
    const link = node.link(field);
    if (!isReceived(link) && node.links?.[field.name]) return this.#loadOfLink(node, field).want();

    let isStale = this.#times.isStale(node, field);
    for (const related of nodesOf(link)) {
      if (related.record) isStale ||= this.#times.isStale(related);
      else if (!related.wasUnloaded) this.#loadOfNode(related).want();
    }
    if (isStale) this.#renewSoon([node, field]);
  }

  #renewSoon(link: Link): void {
    if (this.#stale.push(link) > 1) return;
    queueMicrotask(() => this.#renewTask.start(this.#stale.splice(0)));
  }

  #loadOfLink(node: RecordNode, field: RelationshipField): OnDemandLoad {
    const loads = this.#linkLoads.get(node) ?? new Map<RelationshipField, OnDemandLoad>();
    const known = loads.get(field);
    if (known) return known;

    // Links cannot be batched: this is one request for each row.
    this.use(NPlusOneReporter).add(node.schema.name, field.name);

    const load = new OnDemandLoad(this, () => this.use(RelationshipLoader).fetchMissing([node, field], {}));
    this.#linkLoads.set(node, loads.set(field, load));
    return load;
  }

  #loadOfNode(node: RecordNode): OnDemandLoad {
    const known = this.#nodeLoads.get(node);
    if (known) return known;

    const { nodes, load } = (this.#openBatch ??= this.#newBatch());
    nodes.push(node);
    this.#nodeLoads.set(node, load);
    return load;
  }

  #newBatch() {
    const nodes: RecordNode[] = [];

    const load = new OnDemandLoad(this, () => {
      if (this.#openBatch?.nodes === nodes) this.#openBatch = undefined;

      return this.use(RelationshipLoader).fetchNodes(nodes.filter(({ record }) => !record));
    });

    return { nodes, load };
  }
}
