import { ServerError } from '@core/errors/server-error';
import { Service } from '@core/services/service';
import { isReceived, nodesOf } from '@core/store/links';
import type { RecordNode } from '@core/store/record-node';
import type { RelationshipField } from '@core/store/relationship-field';
import { FailureReporter } from '@core/tasks/failure-reporter';
import { NPlusOneReporter } from '@platform/error-reports/n-plus-one-reporter';
import { RelationshipLoader } from './relationship-loader';

/** Fetches what views read but the store lacks: after the render, once, and batched by type. */
export class OnDemandLoader extends Service {
  readonly #askedNodes = new WeakSet<RecordNode>();
  readonly #askedLinks = new WeakMap<RecordNode, Set<RelationshipField>>();
  #batch: RecordNode[] = [];

  notice(node: RecordNode, field: RelationshipField): void {
    const link = node.link(field);
    if (!isReceived(link) && node.links?.[field.name]) return this.#askLink(node, field);

    for (const related of nodesOf(link)) {
      if (!related.record && !related.wasUnloaded && !this.#askedNodes.has(related)) this.#askNode(related);
    }
  }

  #askLink(node: RecordNode, field: RelationshipField): void {
    const asked = this.#askedLinks.get(node) ?? new Set();
    if (asked.has(field)) return;

    this.#askedLinks.set(node, asked.add(field));
    // Links cannot be batched: this is one request for each row.
    this.use(NPlusOneReporter).add(node.schema.name, field.name);
    this.#later(
      () => this.use(RelationshipLoader).fetchLink(node, field, {}),
      () => asked.delete(field),
    );
  }

  #askNode(node: RecordNode): void {
    this.#askedNodes.add(node);
    const batch = this.#batch;
    if (batch.push(node) > 1) return;

    const fetchBatch = () => {
      this.#batch = [];
      return this.use(RelationshipLoader).fetchNodes(batch.filter(({ record }) => !record));
    };
    this.#later(fetchBatch, () => batch.forEach((asked) => this.#askedNodes.delete(asked)));
  }

  /** Nobody asked for this load, so nobody is told of a refusal. After an outage the next read tries again. */
  #later(work: () => Promise<unknown>, allowRetry: () => void): void {
    Promise.resolve()
      .then(() => (this.isDestroyed ? undefined : work()))
      .catch((failure: unknown) => {
        if (!(failure instanceof ServerError)) this.use(FailureReporter).report(failure);
        else if (!failure.status?.startsWith('4')) allowRetry();
      });
  }
}
