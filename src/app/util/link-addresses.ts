/** Without the punctuation that ends a sentence. */
const ADDRESS = /((?:https?:\/\/|(?<![\w@])www\.)[^\s<>"]*[^\s<>".,;:!?'()[\]])/i;

/** Makes the web addresses in a text that has been cleaned lead there. */
export function linkAddresses(text: DocumentFragment): void {
  const walker = document.createTreeWalker(text, NodeFilter.SHOW_TEXT);
  const found: Text[] = [];
  while (walker.nextNode()) {
    found.push(walker.currentNode as Text);
  }
  for (const node of found.filter(({ parentElement }) => !parentElement?.closest('a'))) {
    node.replaceWith(...node.data.split(ADDRESS).map((part, index) => (index % 2 ? linkTo(part) : part)));
  }
}

function linkTo(address: string): HTMLAnchorElement {
  const link = document.createElement('a');
  link.href = address.includes('://') ? address : `https://${address}`;
  link.target = '_blank';
  link.rel = 'noopener noreferrer';
  link.textContent = address;
  return link;
}
