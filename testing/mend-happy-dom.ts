/**
 * Brings happy-dom in line with browsers at the points on which DOMPurify and React Aria rely.
 * Without the first two the sanitiser drops the first element of any markup and lets the rest through.
 */
export function mendHappyDom(): void {
  // Browsers take every node's name from the getter on `Node`; happy-dom only from those of its subclasses.
  Object.defineProperty(Node.prototype, 'nodeName', {
    configurable: true,
    get(this: Node) {
      if (this instanceof Element) return this.tagName;
      return (
        { [Node.TEXT_NODE]: '#text', [Node.COMMENT_NODE]: '#comment' }[this.nodeType] ?? '#document-fragment'
      );
    },
  });

  // A browser's iterator goes on when the node that it stands on is removed; happy-dom's ends there.
  Object.defineProperty(NodeIterator.prototype, 'nextNode', {
    configurable: true,
    value(this: NodeIterator & { visited?: Node[] }) {
      const visited = (this.visited ??= []);
      const walker = document.createTreeWalker(this.root, this.whatToShow, this.filter);
      const standing = visited.findLast((node) => this.root.contains(node));
      if (standing) walker.currentNode = standing;

      const next = standing ? walker.nextNode() : this.root;
      if (next) visited.push(next);
      return next;
    },
  });

  // Happy DOM's document is no instance of its `Document`, so popovers would miss the focus within them and take it away.
  Object.defineProperty(Document, Symbol.hasInstance, {
    configurable: true,
    value: (value: unknown) => value instanceof Node && value.nodeType === Node.DOCUMENT_NODE,
  });
}
