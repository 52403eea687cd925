import Quill, { Delta, type Parchment } from 'quill';
import type { BlockEmbed as BlockEmbedBlot } from 'quill/blots/block';

import { showLetter } from './letter.component';

const BlockEmbed = Quill.import('blots/block/embed') as typeof BlockEmbedBlot;

/** Layout elements of a letter, as opposed to running text. */
const layoutElements = 'table, center, div[style*=background], div[style*=border]';

class Rule extends BlockEmbed {
  static override blotName = 'rule';
  static override tagName = 'HR';
}

/** A part that is shown and kept as it is. It can only be changed in the source. */
class FixedPart extends BlockEmbed {
  static override blotName = 'fixed';
  static override tagName = 'DIV';
  static override className = 'br-fixed-part';

  static override create(markup: string): HTMLElement {
    const node = super.create() as HTMLElement;
    node.contentEditable = 'false';
    node.title = 'To change this part, open the HTML source.';
    node.dataset['markup'] = markup;
    showLetter(node, markup);
    return node;
  }

  static override value(node: HTMLElement): string {
    return node.dataset['markup'] ?? '';
  }

  /** Writes non-breaking spaces as "&#160;", since `markupOf` turns "&nbsp;" into plain ones. */
  html(): string {
    return FixedPart.value(this.domNode as HTMLElement).replaceAll('&nbsp;', '&#160;');
  }
}

/** Mail programs don't have our style sheets, so all formatting is inline, with any value allowed. */
function inlineStyle(name: string): Parchment.StyleAttributor {
  const style = Quill.import(`attributors/style/${name}`) as Parchment.StyleAttributor;
  style.whitelist = undefined;
  return style;
}

Quill.register(
  {
    'formats/align': inlineStyle('align'),
    'formats/font': inlineStyle('font'),
    'formats/size': inlineStyle('size'),
    'formats/rule': Rule,
    'formats/fixed': FixedPart,
  },
  true,
);

/** The formats that a letter may have. Quill's formulas and videos are missing, as they would bring in unchecked markup. */
export const letterFormats = [
  ...['align', 'background', 'blockquote', 'bold', 'code', 'code-block', 'color', 'direction', 'fixed', 'font'],
  ...['header', 'image', 'indent', 'italic', 'link', 'list', 'rule', 'script', 'size', 'strike', 'underline'],
];

export const editorModules = {
  toolbar: false,
  clipboard: { matchers: [[layoutElements, (node: HTMLElement) => new Delta().insert({ fixed: node.outerHTML })]] },
  // Tab moves on to the next control.
  keyboard: { bindings: { tab: null, indent: null, outdent: null, 'remove tab': null } },
};

/** Markup that this editor would lose: a whole page, its styles, or rows that the back end repeats. */
const unsupportedMarkup = /<(style|html|head|body)\b|<%(?![=-])/i;

export function contentsOf(quill: Quill, markup: string): Delta {
  return unsupportedMarkup.test(markup)
    ? new Delta().insert({ fixed: markup }).insert('\n')
    : quill.clipboard.convert({ html: markup });
}

/** Returns what was written as markup, or an empty text if there is nothing to read. */
export function markupOf(quill: Quill): string {
  const isEmpty = quill.getContents().ops.every(({ insert }) => typeof insert === 'string' && !insert.trim());
  if (isEmpty) return '';
  return quill
    .getSemanticHTML()
    .replace(/(?<!&nbsp;)&nbsp;(?!&nbsp;)/g, ' ')
    .replace(/<(p|h\d)([^>]*)><\/\1>/g, '<$1$2><br></$1>');
}
