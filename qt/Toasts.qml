// What is in front of all windows.
import style

Layers {}
