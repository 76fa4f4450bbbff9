/*
 * Supplies the icons and colour names for a section that is otherwise plain markup and styles; it
 * holds no state that changes.
 */
import { Component } from '@angular/core';
import { Delete, Download, List, Pencil, Plus, Printer, Trash, User, X } from 'lucide';

import { AmountComponent } from '../../ui/amount/amount.component';
import { IconDirective } from '../../ui/icon/icon.directive';
import { injectSay } from '../say';

/** What needs no component: class names on plain elements. */
@Component({
  selector: 'app-gallery-looks',
  imports: [AmountComponent, IconDirective],
  templateUrl: './looks.component.html',
  styleUrls: ['../gallery-section.css', './looks.component.css'],
})
export class GalleryLooksComponent {
  protected readonly icons = {
    delete: Delete,
    download: Download,
    list: List,
    pencil: Pencil,
    plus: Plus,
    printer: Printer,
    trash: Trash,
    user: User,
    x: X,
  };

  protected readonly say = injectSay();
  /**
   * Names of CSS custom properties, dashes included. They must match the names the style sheets
   * define: a renamed property gives no error here, only a sample without its colour.
   */
  protected readonly colours = [
    '--primary',
    '--accent',
    '--ink',
    '--page',
    '--sunken',
    '--hover',
    '--field-border',
    '--border-color',
    '--ok-solid',
    '--warn-solid',
    '--bad-solid',
    '--info-solid',
    '--muted-solid',
  ];
}
